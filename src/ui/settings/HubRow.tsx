import type { LucideIcon } from 'lucide-react-native';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { StyleSheet, Text, View } from 'react-native';
import type { HelpTopic } from '@/help/helpBeacons';
import { AppRow } from '@/ui/kit/AppRow';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontSize, IconSize, IconStroke, Radius, Spacing } from '@/ui/tokens';

type Props = {
  icon: LucideIcon;
  title: string;
  subtitle?: string;
  onPress: () => void;
  badge?: number;
  badgeTone?: 'default' | 'error';
  topic?: HelpTopic;
};

/** The row of a hub list that leads to a page. */
export function HubRow({ icon: Icon, badge, badgeTone = 'default', ...row }: Props) {
  const { colors } = useAppTheme();
  return (
    <AppRow
      {...row}
      left={<Icon size={IconSize.sm} strokeWidth={IconStroke} color={colors.accent} />}
      right={
        <View style={styles.right}>
          {!!badge && (
            <View
              style={[
                styles.badge,
                { backgroundColor: badgeTone === 'error' ? colors.err : colors.accent },
              ]}
            >
              <Text style={[styles.badgeText, { color: colors.onAccent }]}>
                {badge > 99 ? '99+' : badge}
              </Text>
            </View>
          )}
          <ChevronRight size={IconSize.sm} strokeWidth={IconStroke} color={colors.dim} />
        </View>
      }
    />
  );
}

const styles = StyleSheet.create({
  right: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm },
  badge: {
    minWidth: 18,
    minHeight: 18,
    paddingHorizontal: 5,
    borderRadius: Radius.full,
    alignItems: 'center',
    justifyContent: 'center',
  },
  badgeText: { fontSize: FontSize.xs, fontWeight: '600' },
});
