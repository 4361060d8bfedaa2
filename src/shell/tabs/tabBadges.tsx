import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useActiveGroup } from '@/core/community/activeGroup';
import { isSameCommunity } from '@/core/community/communityIds';
import { useVkSuggested } from '@/garage/data/vkQueue/vkQueue';
import { readParam, useShortcutsList } from '@/home/shortcuts/shortcuts';
import { useUnreadBadge } from '@/messages/data/useUnreadBadge';
import type { TabKey } from '@/navigation/routes';
import { useUnreadInStore } from '@/parsers/store/myOrders';
import { pluralize } from '@/ui/format/formatNumber';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontFamily } from '@/ui/tokens';

/** The badges beside the tabs' titles. That of the logo's tab is placed by `TabBar`. */
export const tabBadges: Partial<Record<TabKey, () => ReactNode>> = {
  garage: () => <GarageBadge />,
  settings: () => <ParserStoreBadge />,
};

/** Posts suggested to the active community, as far as the garage and the wall have loaded them. */
function GarageBadge() {
  const { activeGroupId } = useActiveGroup();
  const { data: posts = [] } = useVkSuggested(false);
  const isCounted = (groupId: unknown) =>
    !activeGroupId || isSameCommunity(String(groupId), activeGroupId);
  const { length } = posts.filter((post) => isCounted(post.group_id));
  const label = pluralize(length, 'предложенный пост', 'предложенных поста', 'предложенных постов');
  return <CountBadge count={length} label={label} />;
}

/** Unread conversations of the community whose messages have a shortcut on the home screen. */
export function MessagesBadge() {
  const { activeGroupId } = useActiveGroup();
  const { data: shortcuts } = useShortcutsList();
  const messages = shortcuts?.items.find((each) => each.shortcut_type === 'community_messages');
  const groupId = messages ? readParam(messages, 'group_id') || activeGroupId : null;
  const { data: count = 0 } = useUnreadBadge(groupId);
  const label = pluralize(
    count,
    'непрочитанный диалог',
    'непрочитанных диалога',
    'непрочитанных диалогов',
  );
  return <CountBadge count={count} label={label} />;
}

/** Unread answers in the parser store. */
function ParserStoreBadge() {
  const count = useUnreadInStore();
  const label = pluralize(count, 'новый ответ', 'новых ответа', 'новых ответов');
  return <CountBadge count={count} label={label} />;
}

/**
 * A count beside a tab's title. Unlike `CountPill` it ignores the system's font size, as the bar's height
 * is fixed.
 */
function CountBadge({ count, label }: { count: number; label: string }) {
  const { fills } = useAppTheme();
  if (count === 0) return null;
  return (
    <View
      accessibilityRole="image"
      accessibilityLabel={label}
      style={[styles.badge, { backgroundColor: fills.accent }]}
    >
      <AppText allowFontScaling={false} style={styles.text}>
        {count > 99 ? '99+' : count}
      </AppText>
    </View>
  );
}

const styles = StyleSheet.create({
  badge: {
    minWidth: 16,
    height: 16,
    borderRadius: 8,
    paddingHorizontal: 4,
    alignItems: 'center',
    justifyContent: 'center',
  },
  text: {
    // As in `CountPill`.
    top: 0,
    color: '#ffffff',
    fontFamily: FontFamily.semibold,
    fontSize: 10,
    lineHeight: 14,
  },
});
