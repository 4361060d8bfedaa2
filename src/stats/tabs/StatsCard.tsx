/*
 * Frames a chart in a card under a heading. The title is drawn in capitals, while screen readers
 * get it as it was passed, since they may spell out words in capitals letter by letter.
 */
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { AppCard } from '@/ui/kit/AppCard';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';

/** A titled card for a chart. */
export function StatsCard({ title, children }: { title: string; children: ReactNode }) {
  return (
    <AppCard style={styles.card}>
      <AppText
        variant="caption"
        tone="sub"
        accessibilityRole="header"
        accessibilityLabel={title}
        aria-level={2}
      >
        {title.toUpperCase()}
      </AppText>
      {children}
    </AppCard>
  );
}

const styles = StyleSheet.create({
  card: { marginHorizontal: Spacing.lg, marginBottom: Spacing.md, padding: Spacing.lg },
});
