/*
 * Edits the default delay before a post is published, in hours and minutes. Both numbers live in
 * the shared settings form, so nothing is kept here: a typed text is turned into a number, written
 * to the form and comes back as the field's value. When posts go out at once, a note takes the
 * place of the fields.
 */
import { StyleSheet, View } from 'react-native';
import { AppInput } from '@/ui/kit/AppInput';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';
import { useSettingsForm } from '../form/SettingsFormProvider';

/** How long a post of the first tab waits in the garage. */
export function DelayFields() {
  const { form, setField } = useSettingsForm();
  const { defaultPostImmediately, defaultDelayHours, defaultDelayMinutes } = form;
  // The delay has no effect in this mode. Its numbers stay in the form untouched, so they are
  // there again when the switch is turned off.
  if (defaultPostImmediately) {
    return (
      <AppText variant="note" tone="sub" style={styles.delay}>
        Новости будут публиковаться сразу при размещении
      </AppText>
    );
  }
  return (
    <View style={styles.delay}>
      <View style={styles.line}>
        <AppText variant="row" style={styles.name}>
          Задержка:
        </AppText>
        <View style={styles.numbers}>
          <NumberField
            label="Задержка, часы"
            unit="ч"
            value={defaultDelayHours}
            onChange={(hours) => setField('defaultDelayHours', hours)}
          />
          <NumberField
            label="Задержка, минуты"
            unit="м"
            value={defaultDelayMinutes}
            onChange={(minutes) => setField('defaultDelayMinutes', minutes)}
          />
        </View>
      </View>
      <AppText variant="note" tone="sub">
        {`Новости уйдут в гараж с задержкой ${defaultDelayHours}ч ${defaultDelayMinutes}м`}
      </AppText>
    </View>
  );
}

/**
 * The value is a number on both sides: the text exists only inside the field.
 */
type NumberFieldProps = {
  label: string;
  unit: string;
  value: number;
  onChange: (value: number) => void;
};

/**
 * Because each keystroke passes through `clampTimer`, clearing the field shows 0 at once, "07"
 * becomes 7 and "-5" becomes 0. Selecting the text on focus matters with two characters at most:
 * without it a field that holds 30 would take no further digit until one was deleted.
 */
function NumberField({ label, unit, value, onChange }: NumberFieldProps) {
  return (
    <View style={styles.numbers}>
      <AppInput
        nested
        inputMode="numeric"
        maxLength={2}
        selectTextOnFocus
        accessibilityLabel={label}
        value={String(value)}
        onChangeText={(text) => onChange(clampTimer(text))}
        style={styles.number}
      />
      <AppText tone="sub">{unit}</AppText>
    </View>
  );
}

/** From 0 to 99; whatever is no number is 0. */
const clampTimer = (text: string) => Math.min(99, Math.max(0, Number.parseInt(text, 10) || 0));

/**
 * `line` may wrap, so on a narrow screen the fields move below the label as one group.
 */
const styles = StyleSheet.create({
  delay: { gap: Spacing.sm, paddingHorizontal: Spacing.lg, paddingVertical: Spacing.md },
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: Spacing.sm },
  name: { flexGrow: 1 },
  numbers: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm },
  number: { width: 64, textAlign: 'center' },
});
