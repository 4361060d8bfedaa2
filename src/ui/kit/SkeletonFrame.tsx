import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Spacing } from '@/ui/tokens';

/** Says "loading" once to a screen reader, in place of a heap of empty blocks. */
export function SkeletonFrame({ children }: { children: ReactNode }) {
  return (
    <View
      accessible
      accessibilityRole="progressbar"
      accessibilityLabel="Загрузка"
      aria-busy
      style={styles.frame}
    >
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { paddingHorizontal: Spacing.lg, paddingTop: Spacing.md },
});
