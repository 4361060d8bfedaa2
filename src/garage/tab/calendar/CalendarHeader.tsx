/*
 * Draws a heading and, beside it, a switch with a button for the month and one for the week. It
 * keeps no state: a press goes to `onMode`, and the highlight moves only when the parent passes
 * the new mode back.
 */
import { StyleSheet, View } from 'react-native';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

/**
 * `label` is the short text on the button, and `name` the full word for screen readers. Without
 * `as const` the modes would widen to `string`, and `onMode` would not accept them.
 */
const MODES = [
  { mode: 'month', label: 'мес', name: 'Месяц' },
  { mode: 'week', label: 'нед', name: 'Неделя' },
] as const;

type Props = {
  label: string;
  mode: 'month' | 'week';
  onMode: (mode: 'month' | 'week') => void;
};

/** Names the month or week on screen, and switches between the two. */
export function CalendarHeader({ label, mode, onMode }: Props) {
  const { colors, fills } = useAppTheme();
  return (
    <View style={styles.header}>
      <AppText variant="heading" accessibilityRole="header">
        {label}
      </AppText>
      <View style={[styles.modes, { backgroundColor: colors.g2 }]}>
        {MODES.map((each) => {
          // Sets the fill, the text tone and `aria-pressed` together, so that what is seen and
          // what is announced agree. The active button can still be pressed and then reports the
          // same mode again.
          const isActive = each.mode === mode;
          return (
            <AppPress
              key={each.mode}
              onPress={() => onMode(each.mode)}
              accessibilityLabel={each.name}
              aria-pressed={isActive}
              style={[styles.mode, isActive && { backgroundColor: fills.accent }]}
            >
              <AppText variant="note" weight="semibold" tone={isActive ? 'onAccent' : 'sub'}>
                {each.label}
              </AppText>
            </AppPress>
          );
        })}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  header: {
    flexDirection: 'row',
    gap: Spacing.sm,
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingHorizontal: Spacing.lg,
    paddingVertical: Spacing.sm,
  },
  modes: { flexDirection: 'row', padding: 2, borderRadius: Radius.full },
  mode: { paddingHorizontal: Spacing.md, borderRadius: Radius.full },
});
