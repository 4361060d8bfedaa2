import ChartNoAxesColumn from 'lucide-react-native/icons/chart-no-axes-column';
import Share from 'lucide-react-native/icons/forward';
import Heart from 'lucide-react-native/icons/heart';
import MessageSquare from 'lucide-react-native/icons/message-square';
import { StyleSheet, Text, View } from 'react-native';
import { cardStyles } from '@/post/card/CardHeader';
import { formatReach } from '@/post/card/formatReach';
import type { GarageItem, InlineStats } from '@/records/garage';
import { useAppTheme } from '@/ui/ThemeProvider';
import { formatDateLabel, formatRelativeTime, formatTimeLabel } from '@/ui/text/dateLabels';
import { FontSize, Spacing } from '@/ui/tokens';
import { useNow } from '@/ui/useNow';

/** When a post goes out, went out or was written, and how it was received. */
export function ItemTimes({ item }: { item: GarageItem }) {
  const { colors } = useAppTheme();
  const now = useNow();
  return (
    <>
      <Text numberOfLines={1} style={[cardStyles.subtitle, { color: colors.sub }]}>
        {timeText(item, now)}
      </Text>
      {item.status === 'sent' && item.stats && <Stats stats={item.stats} />}
    </>
  );
}

function timeText({ status, scheduled_at, created_at }: GarageItem, now: Date): string {
  if (!scheduled_at) return formatRelativeTime(created_at, now);
  const date = new Date(scheduled_at);
  const time = `${formatDateLabel(date, now)} в ${formatTimeLabel(date)}`;
  return status === 'vk_managed' ? `Запланировано в VK · ${time}` : time;
}

function Stats({ stats }: { stats: InlineStats }) {
  const { colors } = useAppTheme();
  const counts = [
    { name: 'Отметки «Нравится»', Icon: Heart, count: stats.likes },
    { name: 'Репосты', Icon: Share, count: stats.reposts },
    { name: 'Комментарии', Icon: MessageSquare, count: stats.comments },
  ].filter(({ count }) => count);
  if (!stats.reach_total && counts.length === 0) return null;
  const text = [styles.count, { color: colors.sub }];
  return (
    <View style={styles.stats}>
      {stats.reach_total ? (
        <View style={styles.stat}>
          <ChartNoAxesColumn size={12} strokeWidth={2} color={colors.dim} />
          <Text style={text}>{`${formatReach(stats.reach_total)} охват`}</Text>
        </View>
      ) : null}
      {counts.map(({ name, Icon, count }) => (
        <View key={name} style={styles.stat} accessible accessibilityLabel={`${name}: ${count}`}>
          <Icon size={12} strokeWidth={2} color={colors.dim} />
          <Text style={text}>{formatReach(count)}</Text>
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  stats: { flexDirection: 'row', flexWrap: 'wrap', columnGap: Spacing.sm, marginTop: 2 },
  stat: { flexDirection: 'row', alignItems: 'center', gap: 3 },
  count: { fontSize: FontSize.xs },
});
