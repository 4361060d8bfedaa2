import { StyleSheet, View, type ViewProps } from 'react-native';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

type Props = ViewProps & {
  /** `ok`, `warn` and `err` tell how things stand. */
  outline?: 'border' | 'ok' | 'warn' | 'err';
};

/** A card that holds anything; for rows with hairlines between them there is `AppGroup`. */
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
