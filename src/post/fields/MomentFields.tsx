/*
 * Shows a date and a time as two touch fields and lets the device's picker change one of them at a
 * time. The parent holds both values as strings; they are joined into a Date for the picker, and
 * the picked Date is cut back to the one part that was asked for. The only state here is which
 * picker is open.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import StableDateTimePicker from '@/ui/StableDateTimePicker';
import { useAppTheme } from '@/ui/ThemeProvider';
import { pickerToDatePart, pickerToTimePart } from '@/ui/text/scheduleDates';
import { Radius, Spacing } from '@/ui/tokens';

type Props = {
  /** Local, as `scheduleDates` writes them. */
  date: string;
  time: string;
  /**
   * Holds just the part that changed, so the parent has to merge it with the other one.
   */
  onChange: (change: { date: string } | { time: string }) => void;
};

/** The day and the time at which a post goes out; a touch opens the device's pickers. */
export function MomentFields({ date, time, onChange }: Props) {
  const [picking, setPicking] = useState<'date' | 'time'>();
  // A date and time without a zone are read as local time: "2026-03-07" and "16:44" become 16:44
  // on the device's clock.
  const chosen = new Date(`${date}T${time}`);
  // Empty or unreadable parts give an invalid Date, which a picker can't start from, so it starts
  // at the present moment.
  const moment = Number.isNaN(chosen.getTime()) ? new Date() : chosen;

  // Closing first is fine: the state setter doesn't change `picking` within this call, so the test
  // below still sees which picker was open. Without a picked date it closes and changes nothing.
  function pick(picked: Date | undefined) {
    setPicking(undefined);
    if (!picked) return;
    if (picking === 'date') onChange({ date: pickerToDatePart(picked) });
    else onChange({ time: pickerToTimePart(picked) });
  }

  return (
    <View style={styles.moment}>
      <Field label="Дата" value={date} onPress={() => setPicking('date')} />
      <Field label="Время" value={time} onPress={() => setPicking('time')} />
      {picking && (
        <StableDateTimePicker
          key={picking}
          value={moment}
          mode={picking}
          minimumDate={picking === 'date' ? new Date() : undefined}
          is24Hour
          onChange={(_event, picked) => pick(picked)}
        />
      )}
    </View>
  );
}

type FieldProps = { label: string; value: string; onPress: () => void };

/**
 * The label is only spoken; on the screen the field shows its value alone.
 */
function Field({ label, value, onPress }: FieldProps) {
  const { colors } = useAppTheme();
  return (
    <AppPress
      onPress={onPress}
      accessibilityLabel={`${label}: ${value}`}
      style={[styles.field, { backgroundColor: colors.g2 }]}
    >
      <AppText style={styles.value}>{value}</AppText>
    </AppPress>
  );
}

const styles = StyleSheet.create({
  moment: { flexDirection: 'row', gap: Spacing.sm },
  field: {
    minHeight: 36,
    justifyContent: 'center',
    paddingHorizontal: Spacing.md,
    borderRadius: Radius.md,
  },
  value: { fontVariant: ['tabular-nums'] },
});
