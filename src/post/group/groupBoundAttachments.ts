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

export function describeRemovedAttachments(removed: Attachments): string | null {
  const hasPoll = removed.some(({ type }) => type === 'poll');
  const hasMarket = removed.some(({ type }) => type === 'market');
  if (hasPoll && hasMarket) return 'Опрос и товар откреплены — созданы в прежней группе';
  if (hasPoll) return 'Опрос откреплён — создан в прежней группе';
  return hasMarket ? 'Товар откреплён — создан в прежней группе' : null;
}
