import { StyleSheet, View } from 'react-native';
import { Skeleton } from '@/ui/skeletons/Skeleton';
import { Spacing } from '@/ui/tokens';

export function PageSkeleton() {
  return (
    <View style={styles.page}>
      <Skeleton width="60%" height={24} />
      <Skeleton />
      <Skeleton />
      <Skeleton width="80%" />
      <Skeleton />
      <Skeleton width="40%" height={20} />
      <Skeleton />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { gap: Spacing.md, paddingHorizontal: Spacing.lg, paddingTop: Spacing.lg },
});
