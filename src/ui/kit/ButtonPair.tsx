import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useFontScale } from '@/platform/screen/fontScale';
import { Spacing } from '@/ui/tokens';

/** Two buttons of one short word each, side by side; with large letters one below the other. */
export function ButtonPair({ children }: { children: [ReactNode, ReactNode] }) {
  const half = [styles.half, { flexBasis: 95 * useFontScale() }];
  const [left, right] = children;
  return (
    <View style={styles.pair}>
      <View style={half}>{left}</View>
      <View style={half}>{right}</View>
    </View>
  );
}

const styles = StyleSheet.create({
  pair: { flexDirection: 'row', flexWrap: 'wrap', gap: Spacing.sm },
  half: { flexGrow: 1 },
});
