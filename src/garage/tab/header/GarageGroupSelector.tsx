import Users from 'lucide-react-native/icons/users';
import { useEffect, useRef } from 'react';
import { describeNamesake, quoteName } from '@/core/community/communityNames';
import {
  type GarageScopeGroup,
  garageGroupDuplicate,
  getPersonalGroupId,
} from '@/garage/data/scope/garageScopeGroups';
import { GroupChip } from '@/ui/kit/GroupChip';
import { AppBottomSheet, type BottomSheetHandle } from '@/ui/sheets/AppBottomSheet';
import { GroupList } from '@/ui/sheets/GroupList';

type Props = {
  groups: GarageScopeGroup[];
  /** None: all personal communities. */
  selectedId: string | null;
  onSelect: (id: string | null) => void;
  /** The communities are still loading. */
  checking?: boolean;
  /** Only the sheet, which asks for the community of a new post. */
  creation?: boolean;
  visible?: boolean;
  onClose?: () => void;
};

const CHECKING = 'Проверка доступа';

/** Which community the garage shows, and the sheet to choose another. */
export function GarageGroupSelector({
  groups,
  selectedId,
  onSelect,
  checking = false,
  creation = false,
  visible = false,
  onClose,
}: Props) {
  const sheet = useRef<BottomSheetHandle>(null);
  useEffect(() => {
    if (visible) sheet.current?.present();
    else if (creation) sheet.current?.dismiss();
  }, [visible, creation]);

  const ownNames = groups.filter(({ personal }) => personal).map(({ name }) => name);
  const ownCount = ownNames.length;
  const hasTeam = groups.length > ownCount;
  if (!creation && !checking && groups.length <= 1 && !hasTeam) return null;

  const shown = checking ? undefined : groups.find(({ id }) => id === selectedId);
  const isAll = !checking && selectedId === null;
  const name = shown?.name ?? (isAll ? (ownCount > 0 ? 'Все' : 'Группа') : CHECKING);
  const isDuplicate = shown && garageGroupDuplicate(shown, groups);
  const describe = (group: GarageScopeGroup) =>
    describeTeam(group) ??
    describeNamesake(getPersonalGroupId(group.id), group.name, ownNames) ??
    '';
  const choose = (id: string | null) => {
    onSelect(id);
    sheet.current?.dismiss();
  };

  return (
    <>
      {!creation && (
        <GroupChip
          name={isDuplicate ? `${name} · ${shown.team?.workspace.name}` : name}
          icon={shown?.team && Users}
          label={`Выбрать группу гаража: ${[name, describeTeam(shown)].filter(Boolean).join(', ')}`}
          onPress={() => sheet.current?.present()}
        />
      )}
      <AppBottomSheet ref={sheet} snapPoints={['40%', '70%']} onDismiss={onClose}>
        <GroupList
          title={creation ? 'Группа для новой записи' : 'Группа'}
          groups={groups.map((group) => ({ ...group, subtitle: describe(group) }))}
          // With a single community of one's own both would show the same posts.
          hasAll={!creation && ownCount > 1}
          selectedId={selectedId}
          onSelect={choose}
        />
      </AppBottomSheet>
    </>
  );
}

const describeTeam = (group: GarageScopeGroup | undefined) =>
  group?.team && `команда ${quoteName(group.team.workspace.name)}`;
