import { useActiveGroup } from '@/core/community/activeGroup';
import { useVkSuggested } from '@/garage/data/vkQueue/vkQueue';
import { CountBadge } from './CountBadge';

/** Posts suggested to the active community, as far as the garage and the wall have loaded them. */
export function GarageBadge() {
  const { activeGroupId } = useActiveGroup();
  const { data: posts = [] } = useVkSuggested(false);
  const isCounted = (groupId: unknown) => !activeGroupId || String(groupId) === activeGroupId;
  return <CountBadge count={posts.filter((post) => isCounted(post.group_id)).length} />;
}
