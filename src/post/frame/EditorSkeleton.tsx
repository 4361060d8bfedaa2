/*
 * Draws grey blocks in a column, two narrow lines around a tall and a lower card, as a still
 * outline of an editor page. It takes no props and holds no state.
 */
import { StyleSheet, View } from 'react-native';
import { Skeleton } from '@/ui/skeletons/Skeleton';
import { SkeletonFrame } from '@/ui/skeletons/SkeletonFrame';
import { Radius, Spacing } from '@/ui/tokens';

/** Shown while the post of an editor is being fetched. */
export function EditorSkeleton() {
  return (
    <SkeletonFrame>
      <View style={styles.page}>
        <Skeleton width="55%" />
        <Skeleton height={240} radius={Radius.card} />
        <Skeleton height={56} radius={Radius.card} />
        <Skeleton width="40%" />
        <Skeleton width="50%" />
      </View>
    </SkeletonFrame>
  );
}

const styles = StyleSheet.create({ page: { gap: Spacing.lg } });
