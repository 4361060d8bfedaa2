/*
 * Draws a switch and, while it is on, a field for the publication days with any further options
 * below it. The state and the typed text belong to the parent, so hiding the field doesn't by
 * itself lose the text.
 */
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { sanitizeText } from '@/ui/format/sanitizeText';
import { AppInput } from '@/ui/kit/AppInput';
import { CheckRow } from '@/ui/kit/CheckRow';
import { Spacing } from '@/ui/tokens';

/**
 * The placeholder of the field, one example per line. The lines start at the margin because spaces
 * before them would be part of the string and show up in the field.
 */
const EXAMPLES = `26.02 в 15:44
01.03.26-31.03.26 в 10:00
от 7.03.26 каждый пт в 16:44 до 24.04.26
от 1.08 каждые 2 дня в 12:00 до 30.09`;

type Props = {
  isOn: boolean;
  onToggle: () => void;
  /** The days as typed; the service parses them. */
  days: string;
  /**
   * Gets the text after `sanitizeText`, not exactly as typed.
   */
  onChangeDays: (days: string) => void;
  disabled?: boolean;
  /** More options of the series. */
  children?: ReactNode;
};

/** The schedule that turns a post into a series. */
export function ScheduleRow({ isOn, onToggle, days, onChangeDays, disabled, children }: Props) {
  return (
    <>
      <CheckRow
        label="Расписание"
        topic="post_schedule"
        checked={isOn}
        disabled={disabled}
        onToggle={onToggle}
      />
      {isOn && (
        <>
          <AppInput
            value={days}
            onChangeText={(typed) => onChangeDays(sanitizeText(typed))}
            accessibilityLabel="Расписание публикаций"
            placeholder={EXAMPLES}
            multiline
            numberOfLines={4}
            editable={!disabled}
            style={styles.field}
          />
          {children}
        </>
      )}
    </>
  );
}

const styles = StyleSheet.create({ field: { minHeight: 96, marginVertical: Spacing.sm } });
