import { useEffect, useRef } from 'react';
import type { GarageScopeGroup } from '@/garage/data/scope/garageScopeGroups';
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

  const hasPersonal = groups.some(({ personal }) => personal);
  const hasTeam = groups.some(({ personal }) => !personal);
  if (!creation && !checking && groups.length <= 1 && !hasTeam) return null;

  const name = checking ? CHECKING : getShownName(groups, selectedId, hasPersonal);
  const choose = (id: string | null) => {
    onSelect(id);
    sheet.current?.dismiss();
  };

  return (
    <>
      {!creation && (
        <GroupChip
          name={name}
          label={`Выбрать группу гаража: ${name}`}
          onPress={() => sheet.current?.present()}
        />
      )}
      <AppBottomSheet ref={sheet} snapPoints={['40%', '70%']} onDismiss={onClose}>
        <GroupList
          title={creation ? 'Группа для новой записи' : 'Группа'}
          groups={groups}
          hasAll={!creation && hasPersonal}
          selectedId={selectedId}
          onSelect={choose}
        />
      </AppBottomSheet>
    </>
  );
}

function getShownName(groups: GarageScopeGroup[], selectedId: string | null, hasPersonal: boolean) {
  if (selectedId === null) return hasPersonal ? 'Все' : 'Группа';
  return groups.find(({ id }) => id === selectedId)?.name ?? CHECKING;
}
