/*
 * Fills the place of a settings page with five equal rows, each a label bar on the left and a
 * small control shape on the right.
 */
import { StyleSheet, View } from 'react-native';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';
import { Skeleton } from './Skeleton';
import { SkeletonFrame } from './SkeletonFrame';

export function SettingsSkeleton() {
  const { colors } = useAppTheme();
  // A radius of 12 is half the height of 24, which makes the ends round.
  return (
    <SkeletonFrame>
      {[1, 2, 3, 4, 5].map((row) => (
        <View key={row} style={[styles.row, { backgroundColor: colors.g1 }]}>
          <Skeleton width="45%" />
          <Skeleton width={40} height={24} radius={12} />
        </View>
      ))}
    </SkeletonFrame>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    borderRadius: Radius.card,
    padding: Spacing.lg,
    marginBottom: Spacing.sm,
  },
});
