import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { serviceNow } from '@/records/serviceClock';
import { formatDate } from '@/ui/format/formatDate';
import { pickerToDatePart, pickerToTimePart } from '@/ui/format/scheduleDates';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { StableDateTimePicker } from '@/ui/StableDateTimePicker';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';
import { useNow } from '@/ui/useNow';

type Props = {
  /** In local time, as `scheduleDates` formats them. */
  date: string;
  time: string;
  onChange: (change: { date: string } | { time: string }) => void;
};

/** The date and time of a publication; a press opens the device's pickers. */
export function MomentFields({ date, time, onChange }: Props) {
  const now = useNow();
  const [picking, setPicking] = useState<'date' | 'time'>();
  const chosen = new Date(`${date}T${time}`);
  const moment = Number.isNaN(chosen.getTime()) ? new Date(serviceNow()) : chosen;

  function pick(picked: Date | undefined) {
    setPicking(undefined);
    if (!picked) return;
    if (picking === 'date') onChange({ date: pickerToDatePart(picked) });
    else onChange({ time: pickerToTimePart(picked) });
  }

  return (
    <View style={styles.moment}>
      <Field
        label="Дата"
        value={formatDate(`${date}T00:00`, 'day', now)}
        onPress={() => setPicking('date')}
      />
      <Field label="Время" value={time} onPress={() => setPicking('time')} />
      {picking && (
        <StableDateTimePicker
          key={picking}
          value={moment}
          mode={picking}
          minimumDate={picking === 'date' ? new Date(serviceNow()) : undefined}
          is24Hour
          onChange={(_event, picked) => pick(picked)}
        />
      )}
    </View>
  );
}

type FieldProps = { label: string; value: string; onPress: () => void };

function Field({ label, value, onPress }: FieldProps) {
  const { colors } = useAppTheme();
  return (
    <AppPress
      onPress={onPress}
      accessibilityLabel={`${label}: ${value}`}
      style={[styles.field, { backgroundColor: colors.g2 }]}
    >
      <AppText>{value}</AppText>
    </AppPress>
  );
}

const styles = StyleSheet.create({
  moment: { flexDirection: 'row', gap: Spacing.sm, marginVertical: Spacing.xs + 2 },
  field: {
    minHeight: 36,
    justifyContent: 'center',
    paddingHorizontal: Spacing.md,
    borderRadius: Radius.md,
  },
});
