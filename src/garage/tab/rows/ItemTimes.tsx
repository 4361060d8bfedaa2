/*
 * Shows the time line of a garage card and, for a sent post, its reach and reactions.
 * `describeTime` chooses the wording from the status and the stored times, while `ItemTimes`
 * chooses the look: larger when the scheduled time serves as the title, red when the post failed
 * to go out. `Stats` leaves out whatever has no count and disappears when nothing remains.
 */
import ChartNoAxesColumn from 'lucide-react-native/icons/chart-no-axes-column';
import Share from 'lucide-react-native/icons/forward';
import Heart from 'lucide-react-native/icons/heart';
import MessageSquare from 'lucide-react-native/icons/message-square';
import { StyleSheet, View } from 'react-native';
import type { GarageItem, InlineStats } from '@/records/posts/garage';
import { cardStyles } from '@/ui/card/CardHeader';
import { formatDate } from '@/ui/format/formatDate';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';
import { useNow } from '@/ui/useNow';
import { formatReach } from '@/vk/formatReach';

/**
 * When a post goes out, went out or was written, and how it was received. `isTitle`: the card has no other title.
 */
export function ItemTimes({ item, isTitle }: { item: GarageItem; isTitle: boolean }) {
  const now = useNow();
  // Takes precedence over the title's tone below, so a failed post's time is red even where it
  // serves as the title.
  const isOverdue = item.status === 'failed' && item.scheduled_at;
  return (
    <>
      <AppText
        variant={isTitle && item.scheduled_at ? 'action' : 'note'}
        tone={isOverdue ? 'err' : isTitle && item.scheduled_at ? 'text' : 'sub'}
        style={cardStyles.subtitle}
      >
        {describeTime(item, now)}
      </AppText>
      {item.status === 'sent' && item.stats && <Stats stats={item.stats} />}
    </>
  );
}

/**
 * Without a scheduled time the age since `created_at` stands in, whatever the status. The prefixes
 * apply only to a scheduled time; a sent or scheduled post shows it bare.
 */
export function describeTime({ status, scheduled_at, created_at }: GarageItem, now: Date): string {
  if (!scheduled_at) return formatDate(created_at, 'garageAge', now);
  const time = formatDate(scheduled_at, 'garage', now);
  if (status === 'vk_managed') return `Запланировано в VK · ${time}`;
  return status === 'failed' ? `Не отправлен ${time}` : time;
}

function Stats({ stats }: { stats: InlineStats }) {
  // Zero and absent counts both drop out: 3 likes, 0 reposts and no comments leave the heart
  // alone.
  const counts = [
    { name: 'Отметки «Нравится»', Icon: Heart, count: stats.likes },
    { name: 'Репосты', Icon: Share, count: stats.reposts },
    { name: 'Комментарии', Icon: MessageSquare, count: stats.comments },
  ].filter(({ count }) => count);
  if (!stats.reach_total && counts.length === 0) return null;
  // The ternary with `null` matters: a reach of 0 joined by `&&` would put a bare number inside a
  // `View`, which React Native rejects.
  return (
    <View style={styles.stats}>
      {stats.reach_total ? (
        <View style={styles.stat} accessible>
          <AppIcon icon={ChartNoAxesColumn} size={12} />
          <AppText variant="tiny" tone="sub">{`${formatReach(stats.reach_total)} охват`}</AppText>
        </View>
      ) : null}
      {counts.map(({ name, Icon, count }) => (
        <View key={name} style={styles.stat} accessible accessibilityLabel={`${name}: ${count}`}>
          <AppIcon icon={Icon} size={12} />
          <AppText variant="tiny" tone="sub">
            {formatReach(count)}
          </AppText>
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  stats: { flexDirection: 'row', flexWrap: 'wrap', columnGap: Spacing.sm, marginTop: 2 },
  stat: { flexDirection: 'row', alignItems: 'center', gap: 3 },
});
