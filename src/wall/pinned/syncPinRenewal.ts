import { isCancel } from 'axios';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { OutcomeError } from '@/core/errors/tellError';
import type { CommunityPost } from '../data/communityPost';
import { fetchPost } from '../data/wallPosts';
import {
  deletePinnedConfig,
  fetchPinnedConfig,
  type PinnedPostConfig,
  savePinnedConfig,
} from './pinnedConfig';
import { joinAttachmentRefs } from './pinnedPost';

/**
 * Adjusts the server's renewal after a post was pinned, unpinned or deleted on the wall, or it would bring back a
 * post that was unpinned. `now` is the post after the change, `undefined` if it was deleted. Returns the success
 * message, extended by what became of the renewal.
 */
export async function syncPinRenewal(
  vk: VkProxyClient,
  post: CommunityPost,
  now: CommunityPost | undefined,
  successText: string,
): Promise<string> {
  if (!post.is_pinned && !now?.is_pinned) return successText;
  return adjustRenewal(successText, 'проверьте «Закреп»', async () =>
    (await endPinRenewal(vk, post, Boolean(now?.is_pinned)))
      ? `${successText}. Авто-обновление закрепа выключено`
      : successText,
  );
}

/**
 * Ends the renewal of a post, or, if that `isPinned`, of any other one. While the renewed post is on the wall, the
 * server keeps its text as typed for the next renewal. Resolves with whether one was running.
 */
export async function endPinRenewal(
  vk: VkProxyClient,
  post: CommunityPost,
  isPinned = false,
): Promise<boolean> {
  const config = await fetchPinnedConfig(post.group_id);
  const id = config.current_post_id;
  if (!id || (id === post.id) === isPinned) return false;
  const isRunning = Boolean(config.republish_cycle_minutes);
  const renewed = await fetchPost(vk, { ...post, id });
  if (!renewed) await deletePinnedConfig(post.group_id);
  else if (isRunning) await savePinRenewal(renewed, { ...config, republish_cycle_minutes: 0 });
  return isRunning;
}

/** Tells the server how to renew this post. Resolves with its settings. */
export async function savePinRenewal(
  post: CommunityPost,
  { text, republish_cycle_minutes, interval_minutes }: Partial<PinnedPostConfig>,
  attachments_str = joinAttachmentRefs(post),
): Promise<PinnedPostConfig> {
  const config = {
    text: text ?? post.text,
    republish_cycle_minutes: republish_cycle_minutes ?? 0,
    interval_minutes: interval_minutes ?? 0,
    current_post_id: post.id,
  };
  await savePinnedConfig(post.group_id, { ...config, attachments_str });
  return { ...config, has_config: true };
}

type Content = {
  /** As typed: with variables, not their values. */
  text: string;
  /** VK references, separated by commas. */
  attachments: string;
};

/** Gives the server's renewal what a pinned post now has, or it would bring back the old text. */
export async function correctPinRenewal(
  vk: VkProxyClient,
  post: CommunityPost,
  { text, attachments }: Content,
  successText: string,
): Promise<string> {
  if (!post.is_pinned) return successText;
  return adjustRenewal(successText, 'сохраните ещё раз', async () => {
    const config = await fetchPinnedConfig(post.group_id);
    if (config.current_post_id === post.id) {
      await savePinRenewal(post, { ...config, text }, attachments);
    } else if (config.has_config && !(await fetchPost(vk, post))) {
      throw new Error('The server has just renewed the post, without the correction');
    }
    return successText;
  });
}

/** The change on the wall is done, so a failure is told together with that. */
async function adjustRenewal(
  successText: string,
  advice: string,
  adjust: () => Promise<string>,
): Promise<string> {
  try {
    return await adjust();
  } catch (error) {
    if (isCancel(error)) throw error;
    throw new OutcomeError(`${successText}, но авто-обновление могло остаться прежним: ${advice}`);
  }
}
