import { StyleSheet, View } from 'react-native';
import { Labelled } from '@/ui/form/Labelled';
import { ChipChoice } from '@/ui/kit/ChipChoice';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';
import { MAX_FONT, MIN_FONT } from './coverBlock';
import { SignButton } from './SignButton';

const STEP = 2;
const quickSizes = [MIN_FONT, 28, 36, 48, 64, 80, 100, MAX_FONT].map((value) => ({
  value,
  label: String(value),
}));

type Props = { value: number; onChange: (size: number) => void };

export function FontSize({ value, onChange }: Props) {
  const { colors, fills } = useAppTheme();
  const share = (value - MIN_FONT) / (MAX_FONT - MIN_FONT);
  return (
    <Labelled label={`Размер шрифта: ${value}`}>
      <View style={styles.line}>
        <SignButton
          sign="−"
          label="Уменьшить шрифт"
          onPress={() => onChange(Math.max(MIN_FONT, value - STEP))}
        />
        <View style={[styles.bar, { backgroundColor: colors.g3 }]}>
          <View
            style={[
              styles.filled,
              { backgroundColor: fills.accent, width: `${Math.min(1, Math.max(0, share)) * 100}%` },
            ]}
          />
        </View>
        <SignButton
          sign="+"
          label="Увеличить шрифт"
          onPress={() => onChange(Math.min(MAX_FONT, value + STEP))}
        />
      </View>
      <ChipChoice options={quickSizes} chosen={value} onChoose={onChange} />
    </Labelled>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', gap: Spacing.md },
  bar: { flex: 1, height: 6, borderRadius: Radius.full, overflow: 'hidden' },
  filled: { height: 6 },
});
