import { isCancel } from 'axios';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { isOutcomeUnknown } from '@/core/api/writeOutcome';
import { humanizePublishError } from '@/core/errors/errorTexts';
import { OutcomeError } from '@/core/errors/tellError';
import type { Post } from '@/records/posts/posts';
import type { CommunityPost } from '../data/communityPost';
import { writePost } from '../data/postWrites';
import { createPostStub, fetchPinnedPost } from './pinnedPost';

type PinTarget = {
  vk: VkProxyClient;
  groupId: string;
  ownerId: number;
  /** Ids of the previous posts that the new one replaces. */
  replacedIds: readonly number[];
};

type Outcome = {
  /** The new post, if it was pinned. */
  post?: CommunityPost;
  failure?: unknown;
  /** False if the post may be on the wall unpinned: a retry must then reuse the same request id. */
  isFinished: boolean;
};

/** Publishes a post and pins it. If it can't be pinned, it is deleted again. */
export async function publishPinned(
  { vk, groupId, ownerId, replacedIds }: PinTarget,
  publish: () => Promise<Pick<Post, 'vk_post_ids' | 'publish_errors'>>,
): Promise<Outcome> {
  const { vk_post_ids, publish_errors } = await publish();
  const problem =
    publish_errors.length > 0
      ? new Error(publish_errors.map(humanizePublishError).join('; '))
      : undefined;
  const [id] = vk_post_ids;
  if (!id) return { failure: problem, isFinished: true };
  const post = createPostStub(groupId, ownerId, id);

  const deleteAgain = async (failure: unknown): Promise<Outcome> => ({
    failure,
    isFinished: await tryToDelete(vk, post),
  });

  if (problem) return deleteAgain(problem);
  try {
    const { now, failure } = await writePost(vk, post, 'pin');
    if (failure) return deleteAgain(failure);
    // Race: a colleague may have pinned another post right after. A previous post is no conflict.
    const pinned = await fetchPinnedPost(vk, groupId, ownerId).catch(() => undefined);
    const isOtherPinned = pinned && pinned.id !== id && !replacedIds.includes(pinned.id);
    return isOtherPinned
      ? deleteAgain(new Error(OTHER_PINNED_TEXT))
      : { post: now, isFinished: true };
  } catch (failure) {
    if (isCancel(failure)) throw failure;
    // If it is unknown whether the post was pinned, don't delete it: it could be the only pinned one.
    return isOutcomeUnknown(failure)
      ? { failure: new OutcomeError(PIN_UNKNOWN_TEXT), isFinished: false }
      : deleteAgain(failure);
  }
}

const PIN_UNKNOWN_TEXT =
  'Пост вышел, но неизвестно, закрепился ли он. Нажмите ещё раз: второго поста не будет.';

const OTHER_PINNED_TEXT =
  'Тем временем закрепили другой пост, и ваш снят со стены. Текст здесь: нажмите ещё раз, если нужен он.';

/** False if the post is still there, or may be. */
export const tryToDelete = (vk: VkProxyClient, post: CommunityPost): Promise<boolean> =>
  writePost(vk, post, 'delete').then(
    ({ now }) => now === undefined,
    (error) => {
      if (isCancel(error)) throw error;
      return false;
    },
  );
