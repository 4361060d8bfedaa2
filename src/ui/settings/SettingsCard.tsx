import { StyleSheet, View, type ViewProps } from 'react-native';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

/** The card of settings-like pages that holds more than rows. */
export function SettingsCard({ style, ...view }: ViewProps) {
  const { colors } = useAppTheme();
  return <View {...view} style={[styles.card, { backgroundColor: colors.g1 }, style]} />;
}

const styles = StyleSheet.create({
  card: {
    gap: Spacing.md,
    borderRadius: Radius.md,
    marginHorizontal: Spacing.lg,
    marginBottom: Spacing.sm,
    paddingHorizontal: Spacing.lg,
    paddingVertical: Spacing.md,
  },
});
