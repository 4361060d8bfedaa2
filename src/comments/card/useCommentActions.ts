import { useNavigationActions } from '@/navigation/TabNavigationContext';
import { useOpenVkEntity } from '@/text/links/useOpenVkEntity';
import type { CommentActions } from './CommentCard';

/**
 * The default actions of a comment card: opens authors and links, and starts new posts in the garage tab. Those are for
 * `groupId`, the community whose post is commented, if it is one of the user's.
 */
export function useCommentActions(
  onOpenImage: CommentActions['onOpenImage'],
  groupId?: string | null,
): CommentActions & Pick<ReturnType<typeof useOpenVkEntity>, 'openOwner'> {
  const { openOwner, openRef } = useOpenVkEntity();
  const { leaveOverlays, setPendingDraft, goToTab } = useNavigationActions();
  return {
    openOwner,
    onOpenImage,
    onOpenRef: openRef,
    onOpenAuthor: ({ id, name, avatar }) => openOwner(id, name, avatar ?? undefined),
    onUseInPost: (draft) =>
      leaveOverlays(() => {
        setPendingDraft(groupId ? { ...draft, groupId } : draft);
        goToTab('garage');
      }),
  };
}
