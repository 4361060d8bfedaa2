import { StyleSheet, View } from 'react-native';
import { Labelled } from '@/ui/form/Labelled';
import { AppPress } from '@/ui/kit/AppPress';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

/** The colours of texts, outlines and backdrops, with their names for screen readers. */
const COLOR_PALETTE = [
  { color: '#ffffff', name: 'белый' },
  { color: '#000000', name: 'чёрный' },
  { color: '#e11d48', name: 'малиновый' },
  { color: '#f97316', name: 'оранжевый' },
  { color: '#eab308', name: 'жёлтый' },
  { color: '#22c55e', name: 'зелёный' },
  { color: '#06b6d4', name: 'бирюзовый' },
  { color: '#3b82f6', name: 'синий' },
  { color: '#8b5cf6', name: 'фиолетовый' },
  { color: '#ec4899', name: 'розовый' },
  { color: '#fbbf24', name: 'янтарный' },
  { color: '#34d399', name: 'мятный' },
  { color: '#60a5fa', name: 'голубой' },
  { color: '#a78bfa', name: 'сиреневый' },
  { color: '#f472b6', name: 'светло-розовый' },
];

type Props = { label: string; value: string; onChange: (color: string) => void };

export function ColorPicker({ label, value, onChange }: Props) {
  const { colors } = useAppTheme();
  const chosen = value.slice(0, 7).toLowerCase();
  return (
    <Labelled label={label}>
      <View style={styles.swatches}>
        {COLOR_PALETTE.map(({ color, name }) => {
          const isChosen = color === chosen;
          return (
            <AppPress
              key={color}
              onPress={() => onChange(color)}
              accessibilityLabel={`${label}: ${name}`}
              aria-selected={isChosen}
              style={[
                styles.swatch,
                { backgroundColor: color, borderColor: isChosen ? colors.accent : colors.border },
                isChosen && styles.chosen,
              ]}
            />
          );
        })}
      </View>
    </Labelled>
  );
}

const SWATCH = 40;

const styles = StyleSheet.create({
  // Five in a row, so that lighter shades stand under the full ones.
  swatches: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: Spacing.sm,
    width: 5 * SWATCH + 4 * Spacing.sm,
  },
  swatch: { width: SWATCH, height: SWATCH, borderRadius: Radius.full, borderWidth: 1 },
  chosen: { borderWidth: 2 },
});
