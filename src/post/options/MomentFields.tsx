import { StyleSheet, View } from 'react-native';
import { formatDate } from '@/ui/format/formatDate';
import { pickerToDatePart, pickerToTimePart } from '@/ui/format/scheduleDates';
import { Spacing } from '@/ui/tokens';
import { useNow } from '@/ui/useNow';
import { PickerField } from './PickerField';

type Props = {
  /** In local time, as `scheduleDates` formats them. */
  date: string;
  time: string;
  onChange: (change: { date: string } | { time: string }) => void;
};

/** The date and time of a publication. */
export function MomentFields({ date, time, onChange }: Props) {
  const now = useNow();
  const chosen = new Date(`${date}T${time}`);
  const start = Number.isNaN(chosen.getTime()) ? now : chosen;
  return (
    <View style={styles.moment}>
      <PickerField
        label="Дата"
        value={formatDate(`${date}T00:00`, 'day', now)}
        mode="date"
        start={start}
        minimumDate={now}
        onPick={(picked) => onChange({ date: pickerToDatePart(picked) })}
      />
      <PickerField
        label="Время"
        value={time}
        mode="time"
        start={start}
        onPick={(picked) => onChange({ time: pickerToTimePart(picked) })}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  moment: { flexDirection: 'row', gap: Spacing.sm, marginVertical: Spacing.xs + 2 },
});
