import { StyleSheet, View } from 'react-native';
import { AppPress } from '@/ui/kit/AppPress';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';
import { Labelled } from './Labelled';

type Props = {
  label: string;
  /** The names are for screen readers. */
  colors: readonly { value: string; name: string }[];
  chosen: string;
  onChoose: (color: string) => void;
};

/** Radio buttons that show colours. */
export function ColorChoice({ label, colors, chosen, onChoose }: Props) {
  const theme = useAppTheme();
  return (
    <Labelled label={label}>
      <View style={styles.swatches}>
        {colors.map(({ value, name }) => {
          const isChosen = value === chosen;
          return (
            <AppPress
              key={value}
              onPress={() => onChoose(value)}
              accessibilityRole="radio"
              accessibilityLabel={`${label}: ${name}`}
              aria-checked={isChosen}
              style={[
                styles.swatch,
                { backgroundColor: value, borderColor: theme.colors.border },
                isChosen && { borderColor: theme.colors.accent, borderWidth: 3 },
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
  // Five in a row, so that in a palette lighter shades stand under the full ones.
  swatches: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: Spacing.md,
    maxWidth: 5 * SWATCH + 4 * Spacing.md,
  },
  swatch: { width: SWATCH, height: SWATCH, borderRadius: Radius.full, borderWidth: 1 },
});
