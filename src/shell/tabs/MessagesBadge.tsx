import { useActiveGroup } from '@/core/community/activeGroup';
import { useShortcutsList } from '@/home/useShortcutsList';
import { useUnreadBadge } from '@/messages/data/useUnreadBadge';
import { CountBadge } from './CountBadge';

/** Unread conversations of the community whose messages have a place on the home screen. */
export function MessagesBadge() {
  const { activeGroupId } = useActiveGroup();
  const { data: shortcuts } = useShortcutsList();
  const messages = shortcuts?.items.find((each) => each.shortcut_type === 'community_messages');
  const groupId = messages && (messages.params.group_id ?? activeGroupId);
  const { data: count = 0 } = useUnreadBadge(groupId ? String(groupId) : null);
  return <CountBadge count={count} />;
}
