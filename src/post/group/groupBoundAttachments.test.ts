/*
 * Checks what stays attached when a post moves to another community, and the notice about what was
 * removed. Each row gives the types before, the types kept in order, and the notice, which is null
 * when nothing was removed.
 */
import type { PostAttachment } from '@/records/posts/postFields';
import { describeRemovedAttachments, stripGroupBoundAttachments } from './groupBoundAttachments';

// Two polls still give a notice in the singular, and the poll is named before the product although
// the product comes first in the input.
test.each([
  [['photo', 'video', 'doc', 'link'], ['photo', 'video', 'doc', 'link'], null],
  [['poll', 'photo', 'poll'], ['photo'], 'Опрос откреплён — создан в прежней группе'],
  [['market'], [], 'Товар откреплён — создан в прежней группе'],
  [['market', 'poll'], [], 'Опрос и товар откреплены — созданы в прежней группе'],
] as const)('%j move to another community as %j', (types, kept, notice) => {
  const attachments = types.map((type): PostAttachment => ({ type }));
  const stripped = stripGroupBoundAttachments(attachments);
  expect(stripped.kept.map(({ type }) => type)).toEqual(kept);
  expect(describeRemovedAttachments(stripped.removed)).toBe(notice);
});
