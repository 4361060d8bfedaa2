import { isCancel } from 'axios';
import { VkApiError } from '@/core/api/VkApiError';
import { validateReply } from '@/core/api/validateReply';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { isOutcomeUnknown, recheckAfterDelay, wasRefused } from '@/core/api/writeOutcome';
import { areCommentsClosed } from '@/vk/wallPost';
import type { CommunityPost } from './communityPost';
import { fetchPost } from './wallPosts';

type PostOnWall = CommunityPost | undefined;

export type PostWrite = {
  method: string;
  /** The post after the write; `undefined` if it was deleted. */
  getResult: (post: CommunityPost) => PostOnWall;
  /** Whether the fetched post shows that the write took effect. */
  isDone: (found: PostOnWall) => boolean;
  successText: string;
  failureText: string;
};

export const POST_WRITES = {
  pin: {
    method: 'wall.pin',
    getResult: (post) => ({ ...post, is_pinned: 1 }),
    isDone: (found) => found?.is_pinned === 1,
    successText: 'Запись закреплена',
    failureText: 'Запись не закреплена',
  },
  unpin: {
    method: 'wall.unpin',
    getResult: ({ is_pinned: _, ...post }) => post,
    isDone: (found) => found !== undefined && !found.is_pinned,
    successText: 'Запись откреплена',
    failureText: 'Запись не откреплена',
  },
  closeComments: {
    method: 'wall.closeComments',
    getResult: (post) => ({ ...post, comments_disabled: 1 }),
    isDone: (found) => found !== undefined && areCommentsClosed(found),
    successText: 'Комментарии отключены',
    failureText: 'Комментарии не отключены',
  },
  openComments: {
    method: 'wall.openComments',
    getResult: ({ comments_disabled: _, ...post }) => ({
      ...post,
      comments: { count: post.comments.count },
    }),
    isDone: (found) => found !== undefined && !areCommentsClosed(found),
    successText: 'Комментарии включены',
    failureText: 'Комментарии не включены',
  },
  delete: {
    method: 'wall.delete',
    getResult: () => undefined,
    isDone: (found) => found === undefined,
    successText: 'Запись удалена',
    failureText: 'Запись не удалена',
  },
} satisfies Record<string, PostWrite>;

export type PostWriteName = keyof typeof POST_WRITES;

/** For a post that was deleted meanwhile, by a colleague in VK or by a timer. */
export const POST_GONE_TEXT = 'Этого поста на стене уже нет';

/** VK's reply to each of these writes. */
const readOne = (reply: unknown) => (reply === 1 ? reply : undefined);

/**
 * Changes a published post. Without a conclusive reply the post is fetched again: the write counts as
 * done if the post is in the wanted state, even if VK has refused it, for example because it was pinned
 * already. Returns the latest version, and the `failure` if it isn't in that state; throws that when VK can't be asked.
 */
export async function writePost(
  vk: VkProxyClient,
  post: CommunityPost,
  name: PostWriteName,
): Promise<{ now: PostOnWall; failure?: unknown }> {
  const { method, getResult, isDone }: PostWrite = POST_WRITES[name];
  let failure: unknown;
  try {
    const reply = await vk.call(method, { owner_id: post.owner_id, post_id: post.id });
    validateReply(reply, readOne);
    return { now: getResult(post) };
  } catch (error) {
    const mayBeDone = isOutcomeUnknown(error) || error instanceof VkApiError;
    if (isCancel(error) || !mayBeDone) throw error;
    failure = error;
  }
  const isRejected = wasRefused(failure);
  const now = await recheckAfterDelay(
    () => fetchPost(vk, post),
    // After a definite refusal there is no need to check again later.
    (found) => isDone(found) || isRejected,
  ).catch((error) => {
    throw isCancel(error) ? error : failure;
  });
  return isDone(now) ? { now } : { now, failure };
}
