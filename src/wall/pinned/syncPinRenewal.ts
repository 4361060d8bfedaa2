import { isCancel } from 'axios';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { OutcomeError } from '@/core/errors/tellError';
import { getDraftKey } from '@/core/session/draftKeys';
import { deleteDeviceItem, getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';
import { hasVariables, isFilledFrom } from '@/variables/fillVariables';
import { getPostKey } from '@/vk/wallPost';
import type { CommunityPost } from '../data/communityPost';
import { fetchActiveTimer } from '../data/deleteTimers';
import { POST_WRITES } from '../data/postWrites';
import { fetchPost } from '../data/wallPosts';
import {
  deletePinnedConfig,
  fetchPinnedConfig,
  type PinnedPostConfig,
  savePinnedConfig,
} from './pinnedConfig';
import { createPostStub, joinAttachmentRefs } from './pinnedPost';

/**
 * Adjusts the server's renewal after a post was pinned, unpinned or deleted on the wall, or it would bring back a
 * post that was unpinned. `now` is the post after the change, `undefined` if it was deleted. The renewal of a post that
 * stays on the wall is kept on the device, and goes on when that post is pinned again. Returns the success message,
 * extended by what became of the renewal.
 */
export async function syncPinRenewal(
  vk: VkProxyClient | undefined,
  post: CommunityPost,
  now: CommunityPost | undefined,
  successText: string,
): Promise<string> {
  if (!post.is_pinned && !now?.is_pinned) return successText;
  const done = await adjustRenewal(successText, 'проверьте его в «Закреп»', async () => {
    const config = await fetchPinnedConfig(post.group_id);
    const id = config.has_config && config.current_post_id;
    if (!id || (id === post.id) === Boolean(now?.is_pinned)) return successText;
    if (now) {
      const ended = createPostStub(post.group_id, post.owner_id, id);
      const onWall = await refetch(vk, ended).catch((error) => {
        if (isCancel(error)) throw error;
        return id === post.id ? post : undefined;
      });
      await storeEnded(ended, { ...config, wallText: onWall?.text });
    }
    await deletePinnedConfig(post.group_id);
    return config.republish_cycle_minutes
      ? `${successText}. Авто-обновление закрепа выключено`
      : successText;
  });
  return now ? resumePinRenewal(vk, now, successText, done) : done;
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
    throw new OutcomeError(`${successText}, но авто-обновление закрепа прежнее: ${advice}`);
  }
}

const getEndedKey = (post: CommunityPost) => getDraftKey(`ended_renewal:${getPostKey(post)}`);

const refetch = async (vk: VkProxyClient | undefined, post: CommunityPost) =>
  vk && fetchPost(vk, post);

/** `wallText`: the text with the values of its variables, to notice if somebody corrects it on the wall. */
type EndedRenewal = PinnedPostConfig & { wallText?: string };

const storeEnded = (post: CommunityPost, ended: EndedRenewal) =>
  setDeviceItem(getEndedKey(post), JSON.stringify(ended)).catch(() => {});

async function readEnded(post: CommunityPost): Promise<EndedRenewal | undefined> {
  const stored = await getDeviceItem(getEndedKey(post)).catch(() => null);
  return stored ? JSON.parse(stored) : undefined;
}

/** Gives a renewal that has ended the text as typed since: the wall has it without its variables. */
export async function correctEndedRenewal(
  post: CommunityPost,
  text: string,
  wallText: string,
): Promise<void> {
  const ended = await readEnded(post);
  if (ended) await storeEnded(post, { ...ended, text, wallText });
}

/**
 * Ends the renewal of a pinned post that gets a delete timer, until `resumePinRenewal`: the timer holds for this post
 * only, so the next renewed one would stay on the wall.
 */
export const endPinRenewal = (
  vk: VkProxyClient | undefined,
  post: CommunityPost,
  successText: string,
): Promise<string> => syncPinRenewal(vk, post, POST_WRITES.unpin.getResult(post), successText);

/**
 * Brings back the renewal that has ended for a post, once it is pinned and has no delete timer. Returns `unchanged` if
 * there is none.
 */
export async function resumePinRenewal(
  vk: VkProxyClient | undefined,
  post: CommunityPost,
  successText: string,
  unchanged = successText,
): Promise<string> {
  const ended = post.is_pinned ? await readEnded(post) : undefined;
  if (!ended) return unchanged;
  try {
    if (await fetchActiveTimer(post)) return unchanged;
    // Another one may have been set up since.
    const isFree = !(await fetchPinnedConfig(post.group_id)).has_config;
    // So may another post have been pinned, or this one corrected.
    const onWall = await refetch(vk, post);
    if (!onWall?.is_pinned) return unchanged;
    if (isFree) {
      const isCorrected =
        ended.wallText === undefined
          ? !isFilledFrom(onWall.text, ended.text ?? '')
          : onWall.text !== ended.wallText;
      await savePinnedConfig(post.group_id, {
        text: (!isCorrected && hasVariables(ended.text) && ended.text) || onWall.text,
        attachments_str: joinAttachmentRefs(onWall),
        republish_cycle_minutes: ended.republish_cycle_minutes ?? 0,
        interval_minutes: ended.interval_minutes ?? 0,
        current_post_id: post.id,
      });
    }
    await deleteDeviceItem(getEndedKey(post)).catch(() => {});
    return isFree && ended.republish_cycle_minutes
      ? `${successText}. Закреп снова обновляется`
      : unchanged;
  } catch (error) {
    if (isCancel(error)) throw error;
    throw new OutcomeError(
      `${successText}, но авто-обновление закрепа выключено: включите его в «Закреп»`,
    );
  }
}
