import { StyleSheet, View } from 'react-native';
import { MomentFields } from '@/post/options/MomentFields';
import { twoDigits } from '@/ui/format/formatNumber';
import { localToUTCISO, pickerToDatePart, toTimePart } from '@/ui/format/scheduleDates';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

type Props = {
  date: string;
  time: string;
  disabled: boolean;
  onChange: (change: { date: string } | { time: string }) => void;
};

const MINUTES = [-30, -5, 5, 30];
const signed = (count: number) => (count < 0 ? `−${-count}` : `+${count}`);

/** When VK publishes the post, with buttons for a little earlier or later. */
export function TimeEditor({ date, time, disabled, onChange }: Props) {
  return (
    <View pointerEvents={disabled ? 'none' : 'auto'} style={disabled && styles.disabled}>
      <View style={styles.moment}>
        <AppText tone="sub">Время</AppText>
        <MomentFields date={date} time={time} onChange={onChange} />
      </View>
      {!disabled && (
        <View style={styles.rows}>
          <View style={styles.steps}>
            {[-1, 1].map((days) => (
              <Step
                key={days}
                label={`${signed(days)} день`}
                onPress={() => onChange({ date: shiftDate(date, days) })}
              />
            ))}
          </View>
          <View style={styles.steps}>
            {MINUTES.map((minutes) => (
              <Step
                key={minutes}
                label={`${signed(minutes)} мин`}
                onPress={() => onChange({ time: shiftTime(date, time, minutes) })}
              />
            ))}
          </View>
        </View>
      )}
    </View>
  );
}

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

function shiftDate(date: string, days: number): string {
  const day = new Date(`${date}T12:00`);
  day.setDate(day.getDate() + days);
  return pickerToDatePart(day);
}

/** Past midnight it wraps around: the day doesn't change. */
function shiftTime(date: string, time: string, minutes: number): string {
  const [hour = 0, minute = 0] = time.split(':').map(Number);
  const total = (((hour * 60 + minute + minutes) % 1440) + 1440) % 1440;
  const shifted = `${twoDigits(Math.floor(total / 60))}:${twoDigits(total % 60)}`;
  // The hour that is skipped when clocks go forward counts as the next one, so a step back must pass over it.
  const isSkipped = toTimePart(localToUTCISO(date, shifted)) !== shifted;
  return isSkipped && minutes < 0 ? shiftTime(date, shifted, -60) : shifted;
}
