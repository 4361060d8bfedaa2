/*
 * Shows a row of hour chips that scrolls sideways, with the chosen hour and its multiplier
 * repeated in the title above. An hour is used directly as the index into both `labels` and
 * `multipliers`, and each has a fallback for a missing entry. The parent holds the choice; the row
 * only scrolls itself to the chosen chip when that is laid out.
 */
import { type ComponentRef, useRef } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';
import { fmtMult, multColor } from '../model/numbers';

/**
 * The hours on offer, in display order, with midnight last as the end of the day. Another hour
 * passed as `chosen` still appears in the title, but no chip is marked and the row stays at its
 * start.
 */
const HOURS = [7, 8, 9, 11, 13, 15, 17, 18, 19, 20, 21, 22, 0];

type Props = {
  /** By hour, as the labels. */
  multipliers: number[];
  labels: string[];
  /**
   * An hour such as 18, not a position in `HOURS`.
   */
  chosen: number;
  onChoose: (hour: number) => void;
};

export function HourPicker({ multipliers, labels, chosen, onChoose }: Props) {
  // `ink` colours texts, `colors` the borders, and `fills` the chosen chip.
  const { ink, colors, fills } = useAppTheme();
  const row = useRef<ComponentRef<typeof ScrollView>>(null);
  // Stops short by the row's side padding, so the chip isn't pressed against the edge. The first
  // chip begins at that padding and so gives 0.
  const showFrom = (x: number) => row.current?.scrollTo({ x: x - Spacing.lg, animated: false });
  // An empty label falls back as a missing one does: 9 becomes "9:00".
  const getLabel = (hour: number) => labels[hour] || `${hour}:00`;
  // A missing multiplier counts as 1, which changes nothing; a 0 would be kept.
  const getMultiplier = (hour: number) => multipliers[hour] ?? 1;
  return (
    <View style={styles.block}>
      <View style={styles.title}>
        <AppText style={styles.caption}>Время публикации</AppText>
        <View style={styles.chosen}>
          <AppText variant="heading">{getLabel(chosen)}</AppText>
          <AppText weight="semibold" style={{ color: multColor(getMultiplier(chosen), ink) }}>
            {fmtMult(getMultiplier(chosen))}
          </AppText>
        </View>
      </View>
      <ScrollView
        ref={row}
        horizontal
        keyboardShouldPersistTaps="handled"
        showsHorizontalScrollIndicator={false}
        contentContainerStyle={styles.hours}
      >
        {HOURS.map((hour) => {
          const isChosen = hour === chosen;
          const multiplier = getMultiplier(hour);
          return (
            <AppPress
              key={hour}
              onLayout={({ nativeEvent }) => {
                // Layout is reported on mount and when a chip's place or size changes, not on a
                // press. The row therefore opens at the chosen hour and doesn't jump when another
                // is tapped.
                if (isChosen) showFrom(nativeEvent.layout.x);
              }}
              onPress={() => onChoose(hour)}
              accessibilityLabel={`${getLabel(hour)}, ${fmtMult(multiplier)}`}
              aria-selected={isChosen}
              style={[
                styles.hour,
                isChosen
                  ? { backgroundColor: fills.accent, borderColor: fills.edge }
                  : { borderColor: multColor(multiplier, colors) },
              ]}
            >
              <AppText variant="chip" tone={isChosen ? 'onAccent' : 'text'}>
                {getLabel(hour)}
              </AppText>
              <AppText
                variant="tiny"
                style={{ color: isChosen ? ink.onAccent : multColor(multiplier, ink) }}
              >
                {fmtMult(multiplier)}
              </AppText>
            </AppPress>
          );
        })}
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  block: { gap: Spacing.md, paddingVertical: Spacing.lg },
  title: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'baseline',
    gap: Spacing.sm,
    paddingHorizontal: Spacing.lg,
  },
  caption: { flexGrow: 1 },
  chosen: { flexDirection: 'row', alignItems: 'baseline', gap: Spacing.sm },
  hours: { gap: Spacing.sm, paddingHorizontal: Spacing.lg },
  hour: {
    alignItems: 'center',
    gap: 2,
    minWidth: 60,
    paddingHorizontal: Spacing.sm,
    paddingVertical: Spacing.sm,
    borderWidth: 1,
    borderRadius: Radius.md,
  },
});
