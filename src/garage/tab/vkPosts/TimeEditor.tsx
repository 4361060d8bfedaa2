/*
 * Edits one moment, given and returned as a UTC string but shown as local date and time. It keeps
 * no state: the fields and the step buttons each work out a new moment from `value` and pass it to
 * `onChange`, and the parent must hand it back for the display to move.
 */
import { StyleSheet, View } from 'react-native';
import { MomentFields } from '@/post/options/MomentFields';
import { localToUTCISO, toLocalTime } from '@/ui/format/scheduleDates';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

type Props = {
  /** In UTC. */
  value: string;
  disabled: boolean;
  onChange: (moment: string) => void;
};

const MINUTE_MS = 60_000;
const MINUTES = [-30, -5, 5, 30];
/**
 * Builds the button labels with a true minus sign instead of a hyphen: -30 gives "−30" and 5 gives
 * "+5".
 */
const signed = (count: number) => (count < 0 ? `−${-count}` : `+${count}`);

/** When VK publishes the post, with buttons for a little earlier or later. */
export function TimeEditor({ value, disabled, onChange }: Props) {
  const local = toLocalTime(value);
  return (
    <View pointerEvents={disabled ? 'none' : 'auto'} style={disabled && styles.disabled}>
      <View style={styles.moment}>
        <AppText tone="sub">Время</AppText>
        <MomentFields
          {...local}
          onChange={(change) => {
            // The change is laid over the current local parts, so changing only the date keeps the
            // time, and the other way round.
            const { dateStr, timeStr } = { ...local, ...change };
            onChange(localToUTCISO(dateStr, timeStr));
          }}
        />
      </View>
      {!disabled && (
        <View style={styles.rows}>
          <View style={styles.steps}>
            {[-1, 1].map((days) => (
              <Step
                key={days}
                label={`${signed(days)} день`}
                onPress={() => onChange(addDays(value, days))}
              />
            ))}
          </View>
          <View style={styles.steps}>
            {MINUTES.map((minutes) => (
              <Step
                key={minutes}
                label={`${signed(minutes)} мин`}
                onPress={() => onChange(addMinutes(value, minutes))}
              />
            ))}
          </View>
        </View>
      )}
    </View>
  );
}

/**
 * One step button. It grows to share the row evenly with its neighbours and wraps when space runs
 * out.
 */
function Step({ label, onPress }: { label: string; onPress: () => void }) {
  const { colors } = useAppTheme();
  return (
    <AppPress onPress={onPress} style={[styles.step, { backgroundColor: colors.g2 }]}>
      <AppText variant="note">{label}</AppText>
    </AppPress>
  );
}

const styles = StyleSheet.create({
  disabled: { opacity: 0.5 },
  moment: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    columnGap: Spacing.md,
  },
  rows: { gap: Spacing.sm },
  steps: { flexDirection: 'row', flexWrap: 'wrap', gap: Spacing.sm },
  step: {
    flexGrow: 1,
    alignItems: 'center',
    minHeight: 36,
    justifyContent: 'center',
    paddingHorizontal: Spacing.sm,
    borderRadius: Radius.md,
  },
});

/**
 * Counts in local calendar days, so the hour on the clock stays the same even if the clocks change
 * in between. `setDate` rolls over at the end of a month: 31 + 1 in January becomes 1 February.
 */
function addDays(moment: string, days: number): string {
  const day = new Date(moment);
  day.setDate(day.getDate() + days);
  return day.toISOString();
}

/** Reckoned in UTC, so that it passes midnight and a change of clocks. */
function addMinutes(moment: string, minutes: number): string {
  // Rounds down to the whole minute before adding, so seconds are dropped: 10:07:40 and +5 give
  // 10:12:00. `moment` must be a valid date, as `toISOString` throws on any other.
  const minute = Math.floor(Date.parse(moment) / MINUTE_MS);
  return new Date((minute + minutes) * MINUTE_MS).toISOString();
}
