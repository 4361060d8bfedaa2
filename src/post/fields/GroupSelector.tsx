/*
 * Shows a chip with the active community's name, and a press on it opens the picker sheet. The
 * chip and the sheet read the same useActiveGroup state, so a choice in the sheet comes back here
 * as a new name without any callback.
 */
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { useRef } from 'react';
import { StyleSheet } from 'react-native';
import { useActiveGroup } from '@/core/community/activeGroup';
import type { BottomSheetHandle } from '@/ui/kit/AppBottomSheet';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';
import { GroupPickerSheet } from './GroupPickerSheet';

/** Names the community that the screen works on, and changes it where there are several. */
export function GroupSelector() {
  const { colors } = useAppTheme();
  const { groups, activeGroup } = useActiveGroup();
  const sheet = useRef<BottomSheetHandle>(null);
  // With one community or none there is nothing to switch to. The return stands after the hooks,
  // which must run on every render.
  if (groups.length <= 1) return null;
  // The general word stands in while no community is active or its name is empty.
  const name = activeGroup?.display_name || 'Группа';
  // The picker gets neither a selection nor a callback, which makes it mark and change the active
  // community.
  return (
    <>
      <AppPress
        onPress={() => sheet.current?.present()}
        accessibilityLabel={`Сменить сообщество: ${name}`}
        style={[styles.chip, { borderColor: colors.border }]}
      >
        <AppText variant="note" weight="medium" numberOfLines={1} style={styles.name}>
          {name}
        </AppText>
        <AppIcon icon={ChevronDown} size={14} />
      </AppPress>
      <GroupPickerSheet ref={sheet} />
    </>
  );
}

const styles = StyleSheet.create({
  chip: {
    flexShrink: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.xs,
    paddingHorizontal: Spacing.md,
    borderWidth: 1,
    borderRadius: Radius.full,
  },
  name: { flexShrink: 1 },
});
