import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { pickerToTimePart } from '@/ui/format/scheduleDates';
import { AppRow } from '@/ui/kit/AppRow';
import { AppText } from '@/ui/kit/AppText';
import { StableDateTimePicker } from '@/ui/StableDateTimePicker';
import { timeToDate } from './birthdayTexts';

type Props = { value: string; onChange: (time: string) => void };

/** The time of the day at which greetings go out. */
export function TimeRow({ value, onChange }: Props) {
  const [isPicking, setIsPicking] = useState(false);
  return (
    <>
      <AppRow
        title="Время"
        subtitle="По времени вашего телефона"
        accessibilityLabel={`Время: ${value}, по времени вашего телефона`}
        right={
          <AppText variant="heading" style={styles.time}>
            {value}
          </AppText>
        }
        onPress={() => setIsPicking(true)}
      />
      {isPicking && (
        <StableDateTimePicker
          value={timeToDate(value)}
          mode="time"
          is24Hour
          onChange={(_event, chosen) => {
            setIsPicking(false);
            if (chosen) onChange(pickerToTimePart(chosen));
          }}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({ time: { fontVariant: ['tabular-nums'] } });
