/*
 * Puts two picker fields side by side that edit one local moment, held by the parent as a date
 * string and a time string. Both pickers start from the same combined moment, and each one reports
 * only its own half.
 */
import { StyleSheet, View } from 'react-native';
import { formatDate } from '@/ui/format/formatDate';
import { type LocalTime, pickerToDatePart, pickerToTimePart } from '@/ui/format/scheduleDates';
import { Spacing } from '@/ui/tokens';
import { useNow } from '@/ui/useNow';
import { PickerField } from './PickerField';

type Props = LocalTime & {
  /**
   * Gets just the part that was picked, so the parent must merge it into the other one and not
   * replace both.
   */
  onChange: (change: Partial<LocalTime>) => void;
  /** How the date is written, unless as "2026-03-07". */
  dayForm?: 'dd.MM.yyyy';
};

/** The date and time of a publication. */
export function MomentFields({ dateStr, timeStr, onChange, dayForm }: Props) {
  const now = useNow();
  // Read as local time. If a part is empty this is an invalid date, which `PickerField` replaces
  // with the current time when it opens.
  const chosen = new Date(`${dateStr}T${timeStr}`);
  return (
    <View style={styles.moment}>
      <PickerField
        label="Дата"
        value={dayForm ? formatDate(`${dateStr}T00:00`, dayForm) : dateStr}
        mode="date"
        start={chosen}
        minimumDate={now}
        onPick={(picked) => onChange({ dateStr: pickerToDatePart(picked) })}
      />
      <PickerField
        label="Время"
        value={timeStr}
        mode="time"
        start={chosen}
        onPick={(picked) => onChange({ timeStr: pickerToTimePart(picked) })}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  moment: { flexDirection: 'row', gap: Spacing.sm, marginVertical: Spacing.xs + 2 },
});
