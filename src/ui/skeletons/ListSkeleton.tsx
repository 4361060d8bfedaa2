/*
 * Fills the place of a list of cards with three equal placeholders, each with three text bars of
 * falling width above a row of three blocks. It takes no props, and the pulsing comes from
 * `Skeleton`.
 */
import { StyleSheet, View } from 'react-native';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';
import { Skeleton } from './Skeleton';
import { SkeletonFrame } from './SkeletonFrame';

export function ListSkeleton() {
  const { colors } = useAppTheme();
  return (
    <SkeletonFrame>
      {[1, 2, 3].map((card) => (
        <View key={card} style={[styles.card, { backgroundColor: colors.g1 }]}>
          <Skeleton height={12} />
          <Skeleton height={12} width="80%" />
          <Skeleton height={12} width="60%" />
          <View style={styles.blocks}>
            <Skeleton width={60} height={24} />
            <Skeleton width={60} height={24} />
            <Skeleton width={60} height={24} />
          </View>
        </View>
      ))}
    </SkeletonFrame>
  );
}

/**
 * A card has no fixed height: it follows from the bars, gaps and padding.
 */
const styles = StyleSheet.create({
  card: {
    borderRadius: Radius.card,
    padding: Spacing.lg,
    marginBottom: Spacing.md,
    gap: Spacing.sm,
  },
  blocks: { flexDirection: 'row', gap: Spacing.sm, marginTop: Spacing.sm },
});
