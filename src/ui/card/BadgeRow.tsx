import type { LucideIcon } from 'lucide-react-native';
import { StyleSheet, View } from 'react-native';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

/** Small badges with an icon and a label. */
export function BadgeRow({ badges }: { badges: readonly { icon: LucideIcon; label: string }[] }) {
  const { colors } = useAppTheme();
  if (badges.length === 0) return null;
  return (
    <View style={styles.row}>
      {badges.map(({ icon, label }) => (
        <View key={label} style={[styles.badge, { backgroundColor: colors.g2 }]}>
          <AppIcon icon={icon} size={13} />
          <AppText variant="note" tone="sub">
            {label}
          </AppText>
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: Spacing.xs + 2 },
  badge: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.xs,
    paddingHorizontal: Spacing.sm,
    paddingVertical: 3,
    borderRadius: Radius.sm,
  },
});
