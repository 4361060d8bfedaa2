import { StyleSheet, View } from 'react-native';
import { Skeleton } from '@/ui/skeletons/Skeleton';
import { SkeletonFrame } from '@/ui/skeletons/SkeletonFrame';
import { Spacing } from '@/ui/tokens';

export function PageSkeleton() {
  return (
    <SkeletonFrame>
      <View style={styles.lines}>
        <Skeleton width="60%" height={24} />
        <Skeleton />
        <Skeleton />
        <Skeleton width="80%" />
        <Skeleton />
        <Skeleton width="40%" height={20} />
        <Skeleton />
      </View>
    </SkeletonFrame>
  );
}

const styles = StyleSheet.create({ lines: { gap: Spacing.md, paddingTop: Spacing.xs } });
