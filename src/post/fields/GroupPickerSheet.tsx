/*
 * Lists the account's communities in a bottom sheet as a set of radio rows and reports the one
 * pressed. The parent opens it through the ref; the sheet closes itself after a choice. Where the
 * choice goes depends on the props: to the parent's callback or, without one, to the shared active
 * community.
 */
import Check from 'lucide-react-native/icons/check';
import { type Ref, useImperativeHandle, useRef } from 'react';
import { StyleSheet } from 'react-native';
import { useActiveGroup } from '@/core/community/activeGroup';
import { hapticSelection } from '@/platform/haptics';
import { AppBottomSheet, type BottomSheetHandle } from '@/ui/kit/AppBottomSheet';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';

type Props = {
  ref?: Ref<BottomSheetHandle>;
  /** The account's active community when left out. */
  selectedGroupId?: string | null;
  /** Without it a choice changes the account's active community. */
  onSelectGroup?: (groupId: string) => void;
};

export function GroupPickerSheet({ ref, selectedGroupId, onSelectGroup }: Props) {
  const { colors } = useAppTheme();
  const { groups, activeGroupId, setActiveGroupId } = useActiveGroup();
  const sheet = useRef<BottomSheetHandle>(null);
  // The parent gets its own small handle, because the sheet's real ref is also needed here to
  // close it after a choice.
  useImperativeHandle(ref, () => ({
    present: () => sheet.current?.present(),
    dismiss: () => sheet.current?.dismiss(),
  }));

  // Runs for the row that is already selected too, so the callback can get the id it had before.
  function select(groupId: string) {
    hapticSelection();
    // The callback replaces the switch of the active community: with it, the rest of the app keeps
    // its community.
    (onSelectGroup ?? setActiveGroupId)(groupId);
    sheet.current?.dismiss();
  }

  // Null falls back like undefined does: with null given and "5" active, row "5" is the checked
  // one.
  const selected = selectedGroupId ?? activeGroupId;
  return (
    <AppBottomSheet ref={sheet} snapPoints={['40%', '70%']}>
      <AppText variant="heading" accessibilityRole="header" style={styles.title}>
        Группа
      </AppText>
      {groups.map(({ group_id: id, display_name: name }) => {
        // No row is checked when the selected id isn't among the account's groups.
        const isSelected = id === selected;
        return (
          <AppPress
            key={id}
            onPress={() => select(id)}
            accessibilityRole="radio"
            accessibilityLabel={name || id}
            aria-checked={isSelected}
            style={[styles.row, { borderBottomColor: colors.sep }]}
          >
            <AppText
              variant="row"
              tone={isSelected ? 'accent' : 'text'}
              numberOfLines={1}
              style={styles.name}
            >
              {name || id}
            </AppText>
            {isSelected && <AppIcon icon={Check} tone="accent" />}
          </AppPress>
        );
      })}
    </AppBottomSheet>
  );
}

const styles = StyleSheet.create({
  title: { marginBottom: Spacing.sm },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.md,
    minHeight: 48,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  name: { flex: 1 },
});
