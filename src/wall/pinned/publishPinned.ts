import { isCancel } from 'axios';
import { VkApiError } from '@/core/api/VkApiError';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { humanizePublishError } from '@/core/errors/errorTexts';
import type { Post } from '@/records/posts/posts';
import type { CommunityPost } from '../data/communityPost';
import { WRITE_UNKNOWN_TEXT, writePost } from '../data/postWrites';
import { findPinned, stubOf } from './pinnedPost';

type Place = {
  vk: VkProxyClient;
  groupId: string;
  ownerId: number;
  /** The posts that the new one takes the place of. */
  olds: readonly number[];
};

type Outcome = {
  /** The new post, pinned. */
  post?: CommunityPost;
  failure?: unknown;
  /** Nothing of the attempt is left on the wall: the next one publishes anew. */
  isOver: boolean;
};

/** Publishes a post and pins it. One that can't be pinned is taken off the wall again. */
export async function publishPinned(
  { vk, groupId, ownerId, olds }: Place,
  publish: () => Promise<Pick<Post, 'vk_post_ids' | 'publish_errors'>>,
): Promise<Outcome> {
  const { vk_post_ids, publish_errors } = await publish();
  const problem =
    publish_errors.length > 0
      ? new Error(publish_errors.map(humanizePublishError).join('; '))
      : undefined;
  const [id] = vk_post_ids;
  if (!id) return { failure: problem, isOver: true };
  const post = stubOf(groupId, ownerId, id);

  async function withdraw(failure: unknown): Promise<Outcome> {
    const { now } = await writePost(vk, post, 'delete').catch(() => ({ now: post }));
    return { failure, isOver: now === undefined };
  }

  if (problem) return withdraw(problem);
  try {
    const { now, failure } = await writePost(vk, post, 'pin');
    if (failure) return withdraw(failure);
    // A colleague may have pinned another one a moment later, or the service has renewed the old one.
    const pinned = await findPinned(vk, groupId, ownerId).catch(() => undefined);
    const isOthers = pinned && pinned.id !== id && !olds.includes(pinned.id);
    return isOthers ? withdraw(new Error(OTHER_PINNED_TEXT)) : { post: now, isOver: true };
  } catch (failure) {
    if (isCancel(failure)) throw failure;
    // It may be pinned by now, and then it is the community's only one.
    const isUnknown =
      !(failure instanceof VkApiError) && String(failure).includes(WRITE_UNKNOWN_TEXT);
    return isUnknown ? { failure: new Error(PIN_UNKNOWN_TEXT), isOver: false } : withdraw(failure);
  }
}

const PIN_UNKNOWN_TEXT =
  'Запись вышла, но неизвестно, закрепилась ли она. Нажмите ещё раз: второй записи не будет.';

const OTHER_PINNED_TEXT =
  'Тем временем закрепили другую запись, и ваша снята со стены. Текст здесь: нажмите ещё раз, если нужна она.';
