/*
 * Draws a rounded chip with an optional icon, a name on one line and an arrow down. It only
 * reports the press; opening a list and changing the name are up to the parent.
 */
import type { LucideIcon } from 'lucide-react-native';
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { StyleSheet } from 'react-native';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

/**
 * Screen readers hear `label` instead of `name`, because it replaces the texts inside the chip. A
 * label that should tell the current choice has to include the name.
 */
type Props = { name: string; icon?: LucideIcon; label: string; onPress: () => void };

/** Shows the community that a screen is about; a press lets the user choose another one. */
export function GroupChip({ name, icon, label, onPress }: Props) {
  const { colors } = useAppTheme();
  return (
    <AppPress
      onPress={onPress}
      accessibilityLabel={label}
      style={[styles.chip, { borderColor: colors.border }]}
    >
      {icon && <AppIcon icon={icon} size={14} tone="accent" />}
      {/* One's communities often begin alike. */}
      <AppText weight="medium" numberOfLines={1} ellipsizeMode="middle" style={styles.name}>
        {name}
      </AppText>
      <AppIcon icon={ChevronDown} size={14} />
    </AppPress>
  );
}

/**
 * Both the chip and the name may shrink: a long name is then shortened in the middle, while the
 * icons keep their size and the chip stays within its parent.
 */
const styles = StyleSheet.create({
  chip: {
    flexShrink: 1,
    maxWidth: '100%',
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.xs,
    paddingHorizontal: Spacing.md,
    borderWidth: 1,
    borderRadius: Radius.full,
  },
  name: { flexShrink: 1 },
});
