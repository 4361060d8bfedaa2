import { isCancel } from 'axios';
import { isOutcomeUnknown, recheckAfterDelay, wasRefused } from '@/core/api/outcome';
import { VkApiError } from '@/core/api/VkApiError';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { areCommentsClosed } from '@/vk/wallPost';
import type { CommunityPost } from './communityPost';
import { findPost } from './wallPosts';

type Found = CommunityPost | undefined;

export type PostWrite = {
  method: string;
  /** The post afterwards; nothing when it is gone. */
  after: (post: CommunityPost) => Found;
  /** Whether the wall shows that it was done. */
  isDone: (found: Found) => boolean;
  done: string;
};

export const POST_WRITES = {
  pin: {
    method: 'wall.pin',
    after: (post) => ({ ...post, is_pinned: 1 }),
    isDone: (found) => found?.is_pinned === 1,
    done: 'Запись закреплена',
  },
  unpin: {
    method: 'wall.unpin',
    after: ({ is_pinned: _, ...post }) => post,
    isDone: (found) => found !== undefined && !found.is_pinned,
    done: 'Запись откреплена',
  },
  closeComments: {
    method: 'wall.closeComments',
    after: (post) => ({ ...post, comments_disabled: 1 }),
    isDone: (found) => found !== undefined && areCommentsClosed(found),
    done: 'Комментарии отключены',
  },
  openComments: {
    method: 'wall.openComments',
    after: ({ comments_disabled: _, ...post }) => ({
      ...post,
      comments: { count: post.comments.count },
    }),
    isDone: (found) => found !== undefined && !areCommentsClosed(found),
    done: 'Комментарии включены',
  },
  delete: {
    method: 'wall.delete',
    after: () => undefined,
    isDone: (found) => found === undefined,
    done: 'Запись удалена',
  },
} satisfies Record<string, PostWrite>;

export type PostWriteName = keyof typeof POST_WRITES;

export const WRITE_UNKNOWN_TEXT =
  'Связь прервалась, и неизвестно, дошло ли изменение. Обновите стену, прежде чем повторять.';

/** A colleague deleted it in VK, or its timer did. */
export const POST_GONE_TEXT = 'Этой записи на стене уже нет';

/**
 * Changes a post on its own wall. When no answer proves the outcome, the wall itself is asked: what
 * stands there counts, also when VK refuses because the change has been made already. Returns the post
 * as it is now, and why it is not as wished.
 */
export async function writePost(
  vk: VkProxyClient,
  post: CommunityPost,
  name: PostWriteName,
): Promise<{ now: Found; failure?: unknown }> {
  const { method, after, isDone }: PostWrite = POST_WRITES[name];
  let failure: unknown = new Error(WRITE_UNKNOWN_TEXT);
  try {
    const reply = await vk.call(method, { owner_id: post.owner_id, post_id: post.id });
    if (reply === 1) return { now: after(post) };
  } catch (error) {
    const mayBeDone = isOutcomeUnknown(error) || error instanceof VkApiError;
    if (isCancel(error) || !mayBeDone) throw error;
    failure = error;
  }
  const isRefused = wasRefused(failure);
  const look = () =>
    findPost(vk, post).catch((error) => {
      if (isCancel(error)) throw error;
      throw isRefused ? failure : new Error(WRITE_UNKNOWN_TEXT);
    });
  // What VK has refused is not on its way any more.
  const now = await recheckAfterDelay(look, (found) => isDone(found) || isRefused);
  return isDone(now) ? { now } : { now, failure };
}
