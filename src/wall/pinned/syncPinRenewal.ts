import { isCancel } from 'axios';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { getDraftKey } from '@/core/session/draftKeys';
import { deleteDeviceItem, getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';
import { hasVariables } from '@/variables/fillVariables';
import { getPostKey } from '@/vk/wallPost';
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
 * message, extended if the renewal was switched off.
 */
export async function syncPinRenewal(
  post: CommunityPost,
  now: CommunityPost | undefined,
  successText: string,
  beforeEnd?: (config: PinnedPostConfig) => Promise<unknown>,
): Promise<string> {
  if (!post.is_pinned && !now?.is_pinned) return successText;
  return adjustRenewal(successText, 'проверьте его в «Закреп»', async () => {
    const config = await fetchPinnedConfig(post.group_id);
    if (!config.has_config || !config.current_post_id) return successText;
    if ((config.current_post_id === post.id) === Boolean(now?.is_pinned)) return successText;
    await beforeEnd?.(config);
    await deletePinnedConfig(post.group_id);
    return config.republish_cycle_minutes
      ? `${successText}. Авто-обновление закрепа выключено`
      : successText;
  });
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
    if (!config.has_config) return successText;
    if (config.current_post_id !== post.id) {
      if (await fetchPost(vk, post)) return successText;
      throw new Error('The server has just renewed the post, without the correction');
    }
    await savePinnedConfig(post.group_id, {
      text,
      attachments_str: attachments,
      republish_cycle_minutes: config.republish_cycle_minutes ?? 0,
      interval_minutes: config.interval_minutes ?? 0,
      current_post_id: post.id,
    });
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
    throw new Error(`${successText}, но авто-обновление закрепа прежнее: ${advice}`);
  }
}

const getEndedKey = (post: CommunityPost) => getDraftKey(`ended_renewal:${getPostKey(post)}`);

/**
 * Ends the renewal of a pinned post that gets a delete timer: the timer holds for this post only, so the next
 * renewed one would stay on the wall. The renewal is kept on the device, for `resumePinRenewal`.
 */
export const endPinRenewal = (post: CommunityPost, successText: string): Promise<string> =>
  syncPinRenewal(post, undefined, successText, (config) =>
    setDeviceItem(getEndedKey(post), JSON.stringify(config)).catch(() => {}),
  );

/** Brings back the renewal that a delete timer has ended, once the timer is cancelled. */
export async function resumePinRenewal(post: CommunityPost, successText: string): Promise<string> {
  const key = getEndedKey(post);
  const ended = await getDeviceItem(key).catch(() => null);
  if (!ended) return successText;
  try {
    // Another one may have been set up since.
    const isFree = post.is_pinned && !(await fetchPinnedConfig(post.group_id)).has_config;
    const config: PinnedPostConfig = JSON.parse(ended);
    if (isFree) {
      await savePinnedConfig(post.group_id, {
        // Without variables the wall's text holds: it may have been corrected since.
        text: (hasVariables(config.text) && config.text) || post.text,
        attachments_str: joinAttachmentRefs(post),
        republish_cycle_minutes: config.republish_cycle_minutes ?? 0,
        interval_minutes: config.interval_minutes ?? 0,
        current_post_id: post.id,
      });
    }
    await deleteDeviceItem(key).catch(() => {});
    return isFree && config.republish_cycle_minutes
      ? `${successText}. Закреп снова обновляется`
      : successText;
  } catch (error) {
    if (isCancel(error)) throw error;
    throw new Error(
      `${successText}, но авто-обновление закрепа выключено: включите его в «Закреп»`,
    );
  }
}
