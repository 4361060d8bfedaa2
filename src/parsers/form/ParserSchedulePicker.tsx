/*
 * Offers the usual schedules as chips and, under the last chip, a text field for a cron
 * expression. The expression lives in the parent: chips and field both read value and report
 * through onChange. Only whether the field is open is held here, because value alone can't tell a
 * pressed preset from the same text typed by hand.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { sanitizeText } from '@/ui/format/sanitizeText';
import { AppInput } from '@/ui/kit/AppInput';
import { AppText } from '@/ui/kit/AppText';
import { ChipChoice } from '@/ui/kit/ChipChoice';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import { cronDescribe } from '../cron/cronDescribe';

/**
 * Marks the chip for an own expression among chips whose values are cron strings. It must not
 * equal any preset, and it isn't passed to onChange.
 */
const CUSTOM = 'own';
const SCHEDULE_PRESETS = [
  { label: 'Каждые 30 минут', value: '*/30 * * * *' },
  { label: 'Каждый час', value: '0 * * * *' },
  { label: 'Раз в день', value: '0 9 * * *' },
];

type Props = { value: string; onChange: (cron: string) => void; disabled?: boolean };

/** When a parser runs: one of the usual schedules, or an expression of the user's own. */
export function ParserSchedulePicker({ value, onChange, disabled = false }: Props) {
  const { ink } = useAppTheme();
  // Trimmed, so a preset with a stray space around it still lights its chip.
  const isPreset = SCHEDULE_PRESETS.some((preset) => preset.value === value.trim());
  const [isCustom, setIsCustom] = useState(!isPreset);
  // Stays on until a preset is pressed: otherwise the field would vanish when the typed text equals one.
  if (!isPreset && !isCustom) setIsCustom(true);
  const { valid, text } = cronDescribe(value);
  return (
    <View style={styles.column}>
      <ChipChoice
        options={[...SCHEDULE_PRESETS, { label: 'Своё', value: CUSTOM }]}
        chosen={isCustom ? CUSTOM : value.trim()}
        onChoose={(chosen) => {
          setIsCustom(chosen === CUSTOM);
          // The own chip leaves the value alone, so the field opens with the current expression:
          // after the daily preset it shows 0 9 * * *, ready to edit.
          if (chosen !== CUSTOM) onChange(chosen);
        }}
        disabled={disabled}
      />
      {isCustom && (
        <>
          <AppInput
            value={value}
            onChangeText={(typed) => onChange(sanitizeText(typed))}
            placeholder="*/30 * * * *"
            accessibilityLabel="Своё расписание"
            editable={!disabled}
            style={!valid && { borderWidth: 1, borderColor: ink.err }}
          />
          <AppText variant="note" tone={valid ? 'sub' : 'err'} aria-live="polite">
            {text}
          </AppText>
        </>
      )}
    </View>
  );
}

const styles = StyleSheet.create({ column: { gap: Spacing.sm } });
