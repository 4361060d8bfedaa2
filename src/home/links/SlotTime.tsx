import Calendar from 'lucide-react-native/icons/calendar';
import Clock from 'lucide-react-native/icons/clock';
import X from 'lucide-react-native/icons/x';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { serviceNow } from '@/records/serviceClock';
import { CardButton } from '@/ui/card/CardButton';
import { formatDate } from '@/ui/format/formatDate';
import {
  localToUTCISO,
  pickerToDatePart,
  pickerToTimePart,
  toDatePart,
  toTimePart,
} from '@/ui/format/scheduleDates';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppText } from '@/ui/kit/AppText';
import { StableDateTimePicker } from '@/ui/StableDateTimePicker';
import { Spacing } from '@/ui/tokens';
import { useNow } from '@/ui/useNow';

type Props = {
  /** In UTC; null sends the post at once. */
  value: string | null;
  onChange: (scheduledAt: string | null) => void;
  disabled: boolean;
};

/** Chooses when a post is published. */
export function SlotTime({ value, onChange, disabled }: Props) {
  const now = useNow();
  const [picking, setPicking] = useState<'date' | 'time'>();

  /** A date without a time keeps the current time; a time without a date means today. */
  function pick(picked: Date | undefined) {
    setPicking(undefined);
    if (!picked) return;
    const chosen = value ?? new Date(serviceNow()).toISOString();
    onChange(
      picking === 'date'
        ? localToUTCISO(pickerToDatePart(picked), toTimePart(chosen))
        : localToUTCISO(toDatePart(chosen), pickerToTimePart(picked)),
    );
  }

  const fields = [
    { key: 'date', icon: Calendar, name: 'Дата', form: 'dd.MM', spoken: 'day' },
    { key: 'time', icon: Clock, name: 'Время', form: 'HH:mm', spoken: 'HH:mm' },
  ] as const;
  return (
    <View style={styles.row}>
      {fields.map(({ key, icon, name, form, spoken }) => (
        <CardButton
          key={key}
          label={value ? `${name}: ${formatDate(value, spoken, now)}` : name}
          variant="pill"
          disabled={disabled}
          onPress={() => setPicking(key)}
        >
          <View style={styles.field}>
            <AppIcon icon={icon} size={14} tone={value ? 'text' : 'sub'} />
            <AppText variant="chip" tone={value ? 'text' : 'sub'}>
              {formatDate(value, form, now) || name}
            </AppText>
          </View>
        </CardButton>
      ))}
      {value && (
        <CardButton label="Убрать время" disabled={disabled} onPress={() => onChange(null)}>
          <AppIcon icon={X} />
        </CardButton>
      )}
      {picking && !disabled && (
        <StableDateTimePicker
          key={picking}
          value={value ? new Date(value) : now}
          mode={picking}
          is24Hour
          minimumDate={picking === 'date' ? now : undefined}
          onChange={(_event, picked) => pick(picked)}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: Spacing.sm },
  field: { flexDirection: 'row', alignItems: 'center', gap: Spacing.xs },
});
