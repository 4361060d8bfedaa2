import type { ComponentProps } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import { settingsStyles } from './settingsStyles';

/** A card on settings pages, for other content than rows. */
export function SettingsCard({ style, ...view }: ComponentProps<typeof View>) {
  const { colors } = useAppTheme();
  return (
    <View
      {...view}
      style={[settingsStyles.card, styles.parts, { backgroundColor: colors.g1 }, style]}
    />
  );
}

const styles = StyleSheet.create({
  parts: { gap: Spacing.md },
});
