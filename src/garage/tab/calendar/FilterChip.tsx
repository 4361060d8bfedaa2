import { Pressable, StyleSheet, Text, View } from 'react-native';
import { hapticSelection } from '@/platform/haptics';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontSize, Radius, Spacing } from '@/ui/tokens';
import { CALENDAR_COLORS, type CalendarFilter, type CalendarFilters } from './CalendarEntry';

type Props = {
  filter: CalendarFilter;
  label: string;
  filters: CalendarFilters;
  onToggle: (filter: CalendarFilter) => void;
};

/** A kind of post with its colour; pressed, it alone stays in the list, with others pressed before. */
export function FilterChip({ filter, label, filters, onToggle }: Props) {
  const { colors } = useAppTheme();
  const color = CALENDAR_COLORS[filter];
  const isActive = filters.has(filter);
  return (
    <Pressable
      onPress={() => {
        hapticSelection();
        onToggle(filter);
      }}
      hitSlop={6}
      accessibilityRole="button"
      accessibilityLabel={label}
      aria-pressed={isActive}
      style={({ pressed }) => [
        styles.chip,
        isActive && { backgroundColor: `${color}18` },
        pressed && styles.pressed,
      ]}
    >
      <View
        style={[
          styles.dot,
          { backgroundColor: color },
          filters.size > 0 && !isActive && styles.faded,
        ]}
      />
      <Text style={[styles.label, { color: isActive ? color : colors.sub }, isActive && styles.on]}>
        {label}
      </Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    minHeight: 32,
    paddingHorizontal: Spacing.sm + 2,
    borderRadius: Radius.full,
  },
  pressed: { opacity: 0.6 },
  dot: { width: 8, height: 8, borderRadius: Radius.full },
  faded: { opacity: 0.3 },
  label: { fontSize: FontSize.sm },
  on: { fontWeight: '600' },
});
