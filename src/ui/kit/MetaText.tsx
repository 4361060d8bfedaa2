/*
 * Sets tiny, subdued text with the side margins of a page and a small gap below, for whatever
 * children it gets.
 */
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';

export function MetaText({ children }: { children?: ReactNode }) {
  return (
    <AppText variant="tiny" weight="regular" tone="sub" style={styles.text}>
      {children}
    </AppText>
  );
}

const styles = StyleSheet.create({
  text: { marginHorizontal: Spacing.lg, marginBottom: Spacing.xs },
});
