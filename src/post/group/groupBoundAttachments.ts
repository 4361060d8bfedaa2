import type { PostAttachment } from '@/records/posts/postFields';

type Attachments = readonly PostAttachment[];

// VK makes polls and goods inside one community; posts of another can't carry them.
const isGroupBound = ({ type }: PostAttachment) => type === 'poll' || type === 'market';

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
