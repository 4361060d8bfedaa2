import { StyleSheet, View } from 'react-native';
import { Skeleton } from '@/ui/skeletons/Skeleton';
import { SkeletonFrame } from '@/ui/skeletons/SkeletonFrame';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

/** The header and the folded sections, before the posts are known. */
export function GarageSkeleton() {
  const { colors } = useAppTheme();
  return (
    <SkeletonFrame>
      <View style={styles.line}>
        <Skeleton width={96} height={22} />
        <Skeleton width={36} height={36} radius={Radius.full} />
      </View>
      <View style={styles.line}>
        <Skeleton width={130} height={32} radius={Radius.full} />
        <Skeleton width={22} height={22} />
      </View>
      {[130, 100, 110].map((width) => (
        <View key={width} style={[styles.section, { backgroundColor: colors.g1 }]}>
          <Skeleton width={width} />
          <Skeleton width={24} height={18} radius={Radius.full} />
        </View>
      ))}
    </SkeletonFrame>
  );
}

const styles = StyleSheet.create({
  line: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    marginBottom: Spacing.sm,
  },
  section: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    height: 48,
    marginHorizontal: -Spacing.xs,
    marginBottom: Spacing.sm,
    paddingHorizontal: Spacing.lg,
    borderRadius: Radius.card,
  },
});
