import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

type Props = { children: ReactNode; outline?: 'border' | 'ok' | 'warn' | 'err' };

/** A card whose outline tells how things stand. */
export function OutlinedBox({ children, outline = 'border' }: Props) {
  const { colors } = useAppTheme();
  return (
    <View style={[styles.box, { backgroundColor: colors.g1, borderColor: colors[outline] }]}>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  box: { gap: Spacing.md, padding: Spacing.lg, borderRadius: Radius.card, borderWidth: 1 },
});
