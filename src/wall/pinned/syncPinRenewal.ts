import { isCancel } from 'axios';
import { getDraftKey } from '@/core/session/draftKeys';
import { deleteDeviceItem, getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';
import { getPostKey } from '@/vk/wallPost';
import type { CommunityPost } from '../data/communityPost';
import { deleteConfig, fetchConfig, type PinnedConfig, saveConfig } from './pinnedConfig';
import { hasVariables, joinAttachmentRefs } from './pinnedPost';

/**
 * Adjusts the server's renewal after a pinned post was changed on the wall, or it would bring back the old
 * text or a post that was unpinned. `now` is the post after the change, `undefined` if it was deleted.
 * Returns the success message, extended if the renewal was switched off.
 */
export async function syncPinRenewal(
  post: CommunityPost,
  now: CommunityPost | undefined,
  successText: string,
  beforeEnd?: (config: PinnedConfig) => Promise<unknown>,
): Promise<string> {
  if (!post.is_pinned && !now?.is_pinned) return successText;
  try {
    const hasEnded = await applyToRenewal(post, now, beforeEnd);
    return hasEnded ? `${successText}. Авто-обновление закрепа выключено` : successText;
  } catch (error) {
    if (isCancel(error)) throw error;
    throw new Error(`${successText}, но авто-обновление закрепа прежнее: проверьте его в «Закреп»`);
  }
}

/** Returns true if it has switched off a running renewal. */
async function applyToRenewal(
  post: CommunityPost,
  now: CommunityPost | undefined,
  beforeEnd?: (config: PinnedConfig) => Promise<unknown>,
) {
  const { group_id, id } = post;
  const config = await fetchConfig(group_id);
  const { text, current_post_id, republish_cycle_minutes, interval_minutes } = config;
  if (!config.has_config || !current_post_id) return false;
  const isRenewed = current_post_id === id;
  if (isRenewed !== Boolean(now?.is_pinned)) {
    await beforeEnd?.(config);
    await deleteConfig(group_id);
    return Boolean(republish_cycle_minutes);
  }
  const isEdited =
    now && (now.text !== post.text || joinAttachmentRefs(now) !== joinAttachmentRefs(post));
  // The wall shows the variables' values, so its text can't replace the template with the variables.
  if (!isRenewed || !isEdited || hasVariables(text)) return false;
  await saveConfig(group_id, {
    text: now.text,
    attachments_str: joinAttachmentRefs(now),
    republish_cycle_minutes: republish_cycle_minutes ?? 0,
    interval_minutes: interval_minutes ?? 0,
    current_post_id,
  });
  return false;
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
    const isFree = post.is_pinned && !(await fetchConfig(post.group_id)).has_config;
    const config: PinnedConfig = JSON.parse(ended);
    if (isFree) {
      await saveConfig(post.group_id, {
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
