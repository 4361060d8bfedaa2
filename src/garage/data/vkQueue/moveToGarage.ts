import { type QueryClient, useMutation } from '@tanstack/react-query';
import { api } from '@/core/api/api';
import { pollUntil } from '@/core/api/pollUntil';
import { validateReply } from '@/core/api/validateReply';
import {
  clientErrorStatus,
  DoneOtherwiseError,
  isOutcomeUnknown,
  verifyWrite,
} from '@/core/api/writeOutcome';
import { changeCached } from '@/core/cache/refetchOutdated';
import { getCachedItems, waitForFirstPage } from '@/garage/data/garageList';
import { garageKey, PERSONAL_SCOPE } from '@/garage/data/scope/garageScope';
import { readGarageItem } from '@/records/posts/garageItemReader';
import { type QueuedVkPost, type VkToGarageRequest, vkPostId } from '@/records/posts/vkQueue';
import { VK_POSTPONED_KEY, VK_SUGGESTED_KEY } from './vkQueue';

const TO_GARAGE_TIMEOUT_MS = 120_000;

export type MovedPost = {
  item: ReturnType<typeof readGarageItem> | null;
  isVideoLinkOnly: boolean;
};

function readMoved(data: unknown): MovedPost | undefined {
  const { garage_item_id, item, video_link_only } = (data ?? {}) as Record<string, unknown>;
  if (!garage_item_id) return undefined;
  return { item: readGarageItem(item) ?? null, isVideoLinkOnly: video_link_only === true };
}

const getQueueKey = ({ source }: QueuedVkPost) =>
  source === 'suggested' ? VK_SUGGESTED_KEY : VK_POSTPONED_KEY;

async function moveToGarage(client: QueryClient, post: QueuedVkPost, body: VkToGarageRequest) {
  // The moved post is on the first page; those of a long garage can take a hundred requests.
  const refetchGarage = () =>
    Promise.race([
      client.invalidateQueries({ queryKey: garageKey(PERSONAL_SCOPE), refetchType: 'all' }),
      waitForFirstPage(client, PERSONAL_SCOPE),
    ]);
  const queue = { queryKey: getQueueKey(post) };
  const findMoved = async (): Promise<MovedPost | undefined> => {
    await refetchGarage();
    const item = getCachedItems(client, PERSONAL_SCOPE)?.find(
      ({ origin_vk_ref }) => origin_vk_ref === vkPostId(post),
    );
    if (item && body.text && item.post_text?.trimEnd() !== body.text.trimEnd())
      throw new DoneOtherwiseError('Пост уже в Гараже, но с другим текстом');
    return item && { item, isVideoLinkOnly: false };
  };
  try {
    const address = `/vk/posts/${post.owner_id}/${post.vk_id}/to-garage`;
    const write = async () =>
      validateReply(
        (await api.post(address, body, { timeout: TO_GARAGE_TIMEOUT_MS })).data,
        readMoved,
      );
    // VK no longer has it, perhaps because of an earlier attempt.
    const isRefused = (error: unknown) => clientErrorStatus(error) === 409;
    const findOutcome = async (error: unknown) => {
      if (isRefused(error)) return findMoved();
      // After a lost reply the service may still be working on it.
      const found = await pollUntil(findMoved, { everyMs: 2000, forMs: 10_000 });
      if (!found) throw error;
      return found;
    };
    const moved = await verifyWrite(write(), findOutcome, {
      isUncertain: (error) => isOutcomeUnknown(error) || isRefused(error),
    });
    changeCached<QueuedVkPost[]>(client, queue.queryKey, (posts) =>
      posts.filter((each) => vkPostId(each) !== vkPostId(post)),
    );
    await refetchGarage();
    void client.invalidateQueries(queue);
    return moved;
  } catch (error) {
    // The post is now in one of the two lists: both are fetched before the user can press anything again.
    await Promise.all([refetchGarage(), client.invalidateQueries(queue)]);
    throw error;
  }
}

/** Takes a post out of VK's queue into the garage. */
export function useVkPostToGarage() {
  return useMutation({
    mutationFn: (
      { post, body }: { post: QueuedVkPost; body: VkToGarageRequest },
      { client }: { client: QueryClient },
    ) => moveToGarage(client, post, body),
    meta: { silent: true, callerTellsError: true },
  });
}
