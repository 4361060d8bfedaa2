/*
 * A text field of several lines for a schedule, whose typed text is sanitized before it reaches
 * the parent. Nothing is parsed or checked here.
 */
import { StyleSheet } from 'react-native';
import { AppInput } from '@/ui/kit/AppInput';
import { sanitizeText } from '@/ui/text/sanitizeText';
import { Spacing } from '@/ui/tokens';

/**
 * Serves as the placeholder, one sample per line, and the four lines match the field's
 * numberOfLines.
 */
const EXAMPLES = `26.02 в 15:44
01.03.26-31.03.26 в 10:00
от 7.03.26 каждый пт в 16:44 до 24.04.26
от 1.08 каждые 2 дня в 12:00 до 30.09`;

type Props = { value: string; onChange: (text: string) => void; editable?: boolean };

/** The days of a series, in the user's own words; the service reads them. */
export function ScheduleInput({ value, onChange, editable }: Props) {
  return (
    <AppInput
      value={value}
      onChangeText={(typed) => onChange(sanitizeText(typed))}
      accessibilityLabel="Расписание публикаций"
      placeholder={EXAMPLES}
      multiline
      numberOfLines={4}
      editable={editable}
      style={styles.field}
    />
  );
}

const styles = StyleSheet.create({ field: { minHeight: 96, marginVertical: Spacing.sm } });
