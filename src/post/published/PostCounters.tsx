import type { LucideIcon } from 'lucide-react-native';
import Eye from 'lucide-react-native/icons/eye';
import EyeOff from 'lucide-react-native/icons/eye-off';
import Heart from 'lucide-react-native/icons/heart';
import Link from 'lucide-react-native/icons/link';
import LogIn from 'lucide-react-native/icons/log-in';
import MessageCircle from 'lucide-react-native/icons/message-circle';
import Share2 from 'lucide-react-native/icons/share-2';
import UserPlus from 'lucide-react-native/icons/user-plus';
import UsersRound from 'lucide-react-native/icons/users-round';
import { StyleSheet, View } from 'react-native';
import type { PostReachStats, WallPost } from '@/records/vk/vk';
import type { Tone } from '@/ui/colors/ink';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useNameOnCard } from '@/ui/kit/CardSubject';
import { Spacing } from '@/ui/tokens';
import { formatCount, formatCountExactly } from '@/vk/formatCount';

type Props = Pick<WallPost, 'likes' | 'comments' | 'reposts' | 'views'> & {
  /** The statistics that VK shows only to administrators; undefined until they are loaded. */
  reachStats?: PostReachStats;
  /** For a list that is sorted by reach. */
  showsReach?: boolean;
  /** For found posts, which are compared by their figures: leaves out zeros and shows thousands exactly. */
  isExact?: boolean;
  onComments?: () => void;
};

/** Likes, comments, reposts and views; below them the statistics for administrators. */
export function PostCounters({
  likes,
  comments,
  reposts,
  views,
  reachStats,
  showsReach = false,
  isExact = false,
  onComments,
}: Props) {
  const { hide = 0, links = 0, to_group = 0, join_group = 0 } = reachStats ?? {};
  const reach = (showsReach && reachStats?.reach_total) || 0;
  const look = { isExact, isAlwaysShown: !isExact };
  return (
    <View style={styles.rows}>
      <View style={styles.row}>
        <Counter icon={Heart} name="Лайки" count={likes.count} {...look} />
        <Counter
          icon={MessageCircle}
          name="Комментарии"
          count={comments.count}
          onPress={onComments}
          {...look}
        />
        <Counter icon={Share2} name="Репосты" count={reposts.count} {...look} />
        <View style={styles.end}>
          <Counter icon={Eye} name="Просмотры" count={views?.count} isExact={isExact} />
        </View>
      </View>
      {reach + hide + links + to_group + join_group > 0 && (
        <View style={styles.row}>
          <Counter icon={UsersRound} name="Охват" count={reach} tone="accent" />
          <Counter icon={EyeOff} name="Скрытия" count={hide} />
          <Counter icon={Link} name="Переходы по ссылке" count={links} />
          <Counter icon={LogIn} name="Переходы в группу" count={to_group} />
          <Counter icon={UserPlus} name="Вступления" count={join_group} tone="ok" />
        </View>
      )}
    </View>
  );
}

type CounterProps = {
  icon: LucideIcon;
  name: string;
  count: number | undefined;
  isAlwaysShown?: boolean;
  isExact?: boolean;
  tone?: Tone;
  onPress?: () => void;
};

function Counter({
  icon,
  name,
  count = 0,
  isAlwaysShown = false,
  isExact = false,
  tone = 'sub',
  onPress,
}: CounterProps) {
  const label = `${name}: ${count}`;
  const buttonName = useNameOnCard(label);
  if (count <= 0 && !isAlwaysShown) return null;
  const content = (
    <>
      <AppIcon icon={icon} size={16} tone={tone} />
      {count > 0 && (
        <AppText variant="note" tone={tone} style={styles.count}>
          {(isExact ? formatCountExactly : formatCount)(count)}
        </AppText>
      )}
    </>
  );
  if (!onPress) {
    return (
      <View accessible accessibilityLabel={label} style={styles.counter}>
        {content}
      </View>
    );
  }
  return (
    <AppPress
      onPress={onPress}
      accessibilityLabel={buttonName}
      style={[styles.counter, styles.press]}
    >
      {content}
    </AppPress>
  );
}

const styles = StyleSheet.create({
  rows: { gap: Spacing.sm },
  row: { flexDirection: 'row', flexWrap: 'wrap', columnGap: Spacing.lg, rowGap: Spacing.sm },
  counter: { flexDirection: 'row', alignItems: 'center', gap: Spacing.xs },
  // Undoes the press area's height, so that the line isn't higher than without it.
  press: { marginVertical: -Spacing.sm },
  count: { fontVariant: ['tabular-nums'] },
  end: { marginLeft: 'auto' },
});
