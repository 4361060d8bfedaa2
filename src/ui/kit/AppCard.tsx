import { StyleSheet, View, type ViewProps } from 'react-native';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

type Props = ViewProps & {
  /** `ok`, `warn` and `err` show a state. */
  outline?: 'border' | 'ok' | 'warn' | 'err';
};

/** A card for any content; for rows with lines between them use `AppGroup`. */
export function AppCard({ outline, style, ...view }: Props) {
  const { colors } = useAppTheme();
  return (
    <View
      {...view}
      style={[
        styles.card,
        { backgroundColor: colors.g1 },
        outline && { borderWidth: 1, borderColor: colors[outline] },
        style,
      ]}
    />
  );
}

const styles = StyleSheet.create({
  card: { gap: Spacing.md, padding: Spacing.lg, borderRadius: Radius.card },
});
