import type { QueryClient } from '@tanstack/react-query';
import { isOutcomeUnknown, recheckAfterDelay } from '@/core/api/outcome';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { isDeepEqual } from '@/core/isDeepEqual';
import { getWallAttachmentRef, removeAccessKey } from '@/vk/wallAttachments';
import { areCommentsClosed } from '@/vk/wallPost';
import type { CommunityPost } from '../data/communityPost';
import { showPost } from '../data/useChangePost';
import { WALL_KEYS } from '../data/wallKeys';
import { findPost } from '../data/wallPosts';

type WallPostEdit = {
  message: string;
  /** References; what is left out stays as it is. */
  attachments?: string;
  close_comments: 0 | 1;
  signed: 0 | 1;
  mark_as_ads: 0 | 1;
  copyright?: string;
  topic_id?: number;
};

const UNKNOWN_TEXT =
  'Связь прервалась, и неизвестно, дошло ли изменение. Ваш текст здесь: сохраните ещё раз.';

/** What an editor can change, in a form that two readings of a post share. */
export const editedPartOf = (post: CommunityPost) => ({
  text: post.text,
  media: post.attachments.map((each) => removeAccessKey(getWallAttachmentRef(each) ?? each.type)),
  isClosed: areCommentsClosed(post),
  isSigned: Boolean(post.signer_id),
  isAd: post.marked_as_ads === 1,
});

/** Whether the post is what an edit makes of it. */
export function isAsSent(now: CommunityPost, before: CommunityPost, edit: WallPostEdit) {
  const { media } = editedPartOf(before);
  return isDeepEqual(editedPartOf(now), {
    text: edit.message,
    media: edit.attachments?.split(',').filter(Boolean).map(removeAccessKey) ?? media,
    isClosed: edit.close_comments === 1,
    isSigned: edit.signed === 1,
    isAd: edit.mark_as_ads === 1,
  });
}

/** Changes a post on its own wall, which shows it at once. Returns the post as it is now, if that is known. */
export async function editWallPost(
  cache: QueryClient,
  vk: VkProxyClient,
  post: CommunityPost,
  edit: WallPostEdit,
) {
  const look = () => findPost(vk, post).catch(() => undefined);
  let now: CommunityPost | undefined;
  try {
    await vk.call('wall.edit', { owner_id: post.owner_id, post_id: post.id, ...edit });
    now = await look();
  } catch (error) {
    if (!isOutcomeUnknown(error)) throw error;
    const isDone = (found: typeof now) => found && isAsSent(found, post, edit);
    now = await recheckAfterDelay(look, isDone);
    if (!isDone(now)) throw new Error(UNKNOWN_TEXT);
  }
  if (now) await showPost(cache, post, now);
  else void cache.invalidateQueries({ queryKey: WALL_KEYS.posts(post.group_id) });
  return now;
}
