import { useNavigationActions } from '@/navigation/TabNavigationContext';
import { useOpenVkEntity } from '@/text/links/useOpenVkEntity';
import type { CommentPresses } from './CommentCard';

/** What a comment leads to from any place: its author's page, what it links to, a new post in the garage. */
export function useCommentPresses(
  onOpenImage: CommentPresses['onOpenImage'],
): CommentPresses & Pick<ReturnType<typeof useOpenVkEntity>, 'openOwner'> {
  const { openOwner, openRef } = useOpenVkEntity();
  const { leaveOverlays, setPendingDraft, goToTab } = useNavigationActions();
  return {
    openOwner,
    onOpenImage,
    onOpenRef: openRef,
    onOpenAuthor: ({ id, name, avatar }) => openOwner(id, name, avatar ?? undefined),
    onHand: (draft) =>
      leaveOverlays(() => {
        setPendingDraft(draft);
        goToTab('garage');
      }),
  };
}
