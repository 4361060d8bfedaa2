import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { AppChip } from '@/ui/kit/AppChip';
import { AppInput } from '@/ui/kit/AppInput';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { sanitizeText } from '@/ui/text/sanitizeText';
import { Spacing } from '@/ui/tokens';
import { cronDescribe } from '../cron/cronDescribe';

const PRESETS = [
  { label: 'Каждые 30 минут', cron: '*/30 * * * *' },
  { label: 'Каждый час', cron: '0 * * * *' },
  { label: 'Раз в день', cron: '0 9 * * *' },
];

type Props = { value: string; onChange: (cron: string) => void; disabled?: boolean };

/** When a parser runs: one of the usual schedules, or an expression of the user's own. */
export function ParserSchedulePicker({ value, onChange, disabled = false }: Props) {
  const { ink } = useAppTheme();
  const isPreset = PRESETS.some(({ cron }) => cron === value.trim());
  const [isOwn, setIsOwn] = useState(!isPreset);
  // Only a press on a preset ends it, or the field would vanish while somebody types.
  if (!isPreset && !isOwn) setIsOwn(true);
  const { valid, text } = cronDescribe(value);
  return (
    <View style={styles.column}>
      <View style={styles.chips}>
        {PRESETS.map(({ label, cron }) => (
          <AppChip
            key={cron}
            label={label}
            active={!isOwn && cron === value.trim()}
            disabled={disabled}
            onPress={() => {
              setIsOwn(false);
              onChange(cron);
            }}
          />
        ))}
        <AppChip label="Своё" active={isOwn} disabled={disabled} onPress={() => setIsOwn(true)} />
      </View>
      {isOwn && (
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

const styles = StyleSheet.create({
  column: { gap: Spacing.sm },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: Spacing.sm },
});
