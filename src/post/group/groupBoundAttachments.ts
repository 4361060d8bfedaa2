import { isSameCommunity } from '@/core/community/communityIds';
import type { PostAttachment } from '@/records/posts/postFields';

type Attachments = readonly PostAttachment[];

// Polls and goods belong to one community at VK; posts of another one can't have them.
export const isGroupBound = ({ type }: PostAttachment) => type === 'poll' || type === 'market';

/** For a post that moves to another community. */
export function stripGroupBoundAttachments(attachments: Attachments) {
  return {
    kept: attachments.filter((attachment) => !isGroupBound(attachment)),
    removed: attachments.filter(isGroupBound),
  };
}

/** The polls and goods that a post has left behind, with the communities that they belong to. */
export type LeftBehind = readonly { groupId: string; attachment: PostAttachment }[];

/** For a post that moves on `from` a community `to` another one: what it had left behind in that one comes back. */
export function moveAttachments(
  attachments: Attachments,
  leftBehind: LeftBehind,
  from: string,
  to: string,
) {
  const { kept, removed } = stripGroupBoundAttachments(attachments);
  const returned = leftBehind.filter(({ groupId }) => isSameCommunity(groupId, to));
  const isElsewhere = (groupId: string) => ![from, to].some((id) => isSameCommunity(groupId, id));
  return {
    kept,
    removed,
    returned: returned.map(({ attachment }) => attachment),
    leftBehind: [
      ...leftBehind.filter(({ groupId }) => isElsewhere(groupId)),
      ...removed.map((attachment) => ({ groupId: from, attachment })),
    ],
  };
}

export function describeRemovedAttachments(removed: Attachments): string | null {
  const hasPoll = removed.some(({ type }) => type === 'poll');
  const hasMarket = removed.some(({ type }) => type === 'market');
  if (hasPoll && hasMarket) return 'Опрос и товар откреплены — созданы в прежней группе';
  if (hasPoll) return 'Опрос откреплён — создан в прежней группе';
  return hasMarket ? 'Товар откреплён — создан в прежней группе' : null;
}
