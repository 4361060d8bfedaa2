import type { ReactNode } from 'react';
import { StyleSheet, Text } from 'react-native';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontSize, Spacing } from '@/ui/tokens';

export function MetaText({ children }: { children?: ReactNode }) {
  const { colors } = useAppTheme();
  return <Text style={[styles.text, { color: colors.sub }]}>{children}</Text>;
}

const styles = StyleSheet.create({
  text: { fontSize: FontSize.xs, marginHorizontal: Spacing.lg, marginBottom: Spacing.xs },
});
