/*
 * Shows a date or a time as a pressable field and mounts the device's picker only while it is
 * open. The text in `value` and the moment in `start` come separately from the parent, which must
 * keep them in step: the first is displayed, the second positions the picker. A picked moment goes
 * to `onPick`, and the field changes only when the parent passes a new value.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { formatDate } from '@/ui/format/formatDate';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { StableDateTimePicker } from '@/ui/StableDateTimePicker';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';
import { useNow } from '@/ui/useNow';

type Props = {
  label: string;
  /** Empty while nothing is chosen. */
  value: string;
  placeholder?: string;
  mode: 'date' | 'time';
  /** Where the picker begins: now, if it is no date. */
  start: Date;
  minimumDate?: Date;
  disabled?: boolean;
  onPick: (picked: Date) => void;
};

/** A date or a time; a press opens the device's picker. */
export function PickerField({
  label,
  value,
  placeholder = '',
  mode,
  start,
  minimumDate,
  disabled,
  onPick,
}: Props) {
  const { colors } = useAppTheme();
  const [isOpen, setIsOpen] = useState(false);
  const now = useNow();
  // For the screen reader a chosen date is worded from `start`, while a time is read as displayed.
  // With an empty value this is empty too, and the label falls back to the placeholder.
  const spoken = (value && mode === 'date' && formatDate(start, 'day', now)) || value;
  return (
    <>
      <AppPress
        onPress={() => setIsOpen(true)}
        disabled={disabled}
        accessibilityLabel={`${label}: ${spoken || placeholder}`}
        style={[styles.field, { backgroundColor: colors.g2 }]}
      >
        <AppText tone={value ? 'text' : 'sub'}>{value || placeholder}</AppText>
      </AppPress>
      {isOpen && (
        <StableDateTimePicker
          value={Number.isNaN(start.getTime()) ? now : start}
          mode={mode}
          minimumDate={minimumDate}
          is24Hour
          onChange={(_event, picked) => {
            // Closes on every event, also when the picker is dismissed; in that case there is no
            // picked date and the old value stays.
            setIsOpen(false);
            if (picked) onPick(picked);
          }}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  field: {
    minHeight: 36,
    justifyContent: 'center',
    paddingHorizontal: Spacing.md,
    borderRadius: Radius.md,
  },
});
