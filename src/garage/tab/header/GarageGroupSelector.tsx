import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { useEffect, useRef } from 'react';
import { StyleSheet } from 'react-native';
import type { GarageScopeGroup } from '@/garage/data/scope/garageScopeGroups';
import { useLetterScale } from '@/platform/letterScale';
import { AppBottomSheet, type BottomSheetHandle } from '@/ui/kit/AppBottomSheet';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { GroupList } from '@/ui/kit/GroupList';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

type Props = {
  groups: GarageScopeGroup[];
  /** None: all personal communities. */
  selectedId: string | null;
  onSelect: (id: string | null) => void;
  /** The choice can't be trusted yet. */
  checking?: boolean;
  /** Asks for the community of a new record, without a chip of its own. */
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
  const { colors } = useAppTheme();
  const letterScale = useLetterScale();
  const sheet = useRef<BottomSheetHandle>(null);
  useEffect(() => {
    if (visible) sheet.current?.present();
    else if (creation) sheet.current?.dismiss();
  }, [visible, creation]);

  const hasPersonal = groups.some(({ personal }) => personal);
  const hasTeam = groups.some(({ personal }) => !personal);
  if (!creation && !checking && groups.length <= 1 && !hasTeam) return null;

  const name = checking ? CHECKING : shownName(groups, selectedId, hasPersonal);
  const choose = (id: string | null) => {
    onSelect(id);
    sheet.current?.dismiss();
  };

  return (
    <>
      {!creation && (
        <AppPress
          onPress={() => sheet.current?.present()}
          accessibilityLabel={`Выбрать группу гаража: ${name}`}
          style={[styles.chip, { borderColor: colors.border }]}
        >
          <AppText weight="medium" numberOfLines={1} style={{ maxWidth: 110 * letterScale }}>
            {name}
          </AppText>
          <AppIcon icon={ChevronDown} size={14} />
        </AppPress>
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

function shownName(groups: GarageScopeGroup[], selectedId: string | null, hasPersonal: boolean) {
  if (selectedId === null) return hasPersonal ? 'Все' : 'Группа';
  return groups.find(({ id }) => id === selectedId)?.name ?? CHECKING;
}

const styles = StyleSheet.create({
  chip: {
    flexShrink: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.xs,
    minHeight: 32,
    paddingHorizontal: Spacing.md,
    borderWidth: 1,
    borderRadius: Radius.full,
  },
});
