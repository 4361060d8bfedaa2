import { isCancel } from 'axios';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { askUntilAnswered, wasRefused } from '@/core/api/writeOutcome';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { OutcomeError } from '@/core/errors/tellError';
import { joinSentences } from '@/ui/format/joinSentences';
import { isPublishedFrom } from '@/variables/fillVariables';
import type { CommunityPost } from '../data/communityPost';
import { writePost } from '../data/postWrites';
import { fetchLatest, type Pinned } from './pinnedPost';

type Outcome = {
  /** Why the post was not pinned. It is deleted again. */
  failure?: unknown;
  /** The id of the old pin if the server has renewed it meanwhile. */
  copy?: number;
};

/**
 * Pins a post that has just come out, unless there was a `problem` with it. Throws while it may be on the wall without
 * being pinned: then the user has to press again.
 */
export async function pinNewPost(
  vk: VkProxyClient,
  post: CommunityPost,
  old: Pinned,
  problem?: Error,
): Promise<Outcome> {
  const { failure, copy } = problem ? { failure: problem } : await pin(vk, post, old);
  if (!failure) return { copy };
  if (await tryToDelete(vk, post)) return { failure };
  const reason = extractErrorMessage(failure);
  throw new OutcomeError(joinSentences('Пост вышел, но не закреплён', reason, AGAIN_TEXT));
}

async function pin(vk: VkProxyClient, post: CommunityPost, old: Pinned): Promise<Outcome> {
  try {
    const { failure } = await writePost(vk, post, 'pin');
    const copy = failure ? undefined : await askUntilAnswered(() => findCopy(vk, old));
    // The server has pinned that one.
    return copy ? { ...(await writePost(vk, post, 'pin')), copy } : { failure };
  } catch (failure) {
    if (wasRefused(failure)) return { failure };
    if (isCancel(failure)) throw failure;
    // It must not be deleted: it could be the only pinned one.
    throw new OutcomeError(`Пост вышел, но неизвестно, закрепился ли он. ${AGAIN_TEXT}`);
  }
}

const AGAIN_TEXT = 'Нажмите ещё раз: второго поста не будет.';

async function findCopy(vk: VkProxyClient, { post: old, config }: Pinned) {
  if (!old || !config.republish_cycle_minutes) return undefined;
  const { post } = await fetchLatest(vk, old);
  // A colleague may have replaced the pin by another text.
  const isCopy = post && post.id !== old.id && isPublishedFrom(post.text, config.text ?? '');
  return isCopy ? post.id : undefined;
}

/** False if the post is still there, or may be. */
export const tryToDelete = (vk: VkProxyClient, post: CommunityPost): Promise<boolean> =>
  writePost(vk, post, 'delete').then(
    ({ now }) => now === undefined,
    (error) => {
      if (isCancel(error)) throw error;
      return false;
    },
  );
