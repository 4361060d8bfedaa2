/*
 * Draws a filter as a small button with a colored dot and a label. The set of active filters comes
 * from the parent, and a press only reports which filter to toggle, so several chips can share one
 * set.
 */
import { StyleSheet, View } from 'react-native';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { Radius, Spacing } from '@/ui/tokens';
import { CALENDAR_COLORS, type CalendarFilter, type CalendarFilters } from './CalendarEntry';

type Props = {
  filter: CalendarFilter;
  label: string;
  filters: CalendarFilters;
  onToggle: (filter: CalendarFilter) => void;
};

/** Switches the filter for one kind of post. Several can be on; then all of their kinds are shown. */
export function FilterChip({ filter, label, filters, onToggle }: Props) {
  // The active fill is this color with `2e` appended, an alpha of 46 of 255 or about 18 %. That
  // works because the table holds six-digit hex colors.
  const color = CALENDAR_COLORS[filter];
  // The dot has a state of its own: with no filter on, it keeps its full color, as nothing is
  // excluded. Once another filter is on and this one is not, it fades to 0.3.
  const isActive = filters.has(filter);
  return (
    <AppPress
      onPress={() => onToggle(filter)}
      accessibilityLabel={label}
      aria-pressed={isActive}
      style={[styles.chip, isActive && { backgroundColor: `${color}2e` }]}
      haptic="selection"
    >
      <View
        style={[
          styles.dot,
          { backgroundColor: color },
          filters.size > 0 && !isActive && styles.faded,
        ]}
      />
      <AppText
        variant="note"
        weight={isActive ? 'semibold' : 'regular'}
        tone={isActive ? 'text' : 'sub'}
      >
        {label}
      </AppText>
    </AppPress>
  );
}

const styles = StyleSheet.create({
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.xs,
    minHeight: 32,
    paddingHorizontal: Spacing.xs + 2,
    borderRadius: Radius.full,
  },
  dot: { width: 8, height: 8, borderRadius: Radius.full },
  faded: { opacity: 0.3 },
});
