import { StyleSheet, View } from 'react-native';
import { Skeleton } from '@/ui/skeletons/Skeleton';
import { Radius, Spacing } from '@/ui/tokens';

/** Placeholder rows while communities are loading. */
export const RowsSkeleton = () => (
  <View style={styles.rows}>
    {[1, 2, 3].map((row) => (
      <Skeleton key={row} height={44} radius={Radius.md} />
    ))}
  </View>
);

const styles = StyleSheet.create({ rows: { gap: Spacing.md } });
