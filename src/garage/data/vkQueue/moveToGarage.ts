import { type QueryClient, useMutation } from '@tanstack/react-query';
import { isAxiosError } from 'axios';
import { api } from '@/core/api/api';
import { confirmUnchanged } from '@/core/api/confirmUnchanged';
import { pollUntil } from '@/core/api/pollUntil';
import { validateReply } from '@/core/api/validateReply';
import {
  clientErrorStatus,
  DoneOtherwiseError,
  isOutcomeUnknown,
  runRepeatable,
  verifyWrite,
} from '@/core/api/writeOutcome';
import { changeCached } from '@/core/cache/refetchOutdated';
import { isDeepEqual } from '@/core/isDeepEqual';
import { getCachedItems, waitForFirstPage } from '@/garage/data/garageList';
import { garageKey, PERSONAL_SCOPE } from '@/garage/data/scope/garageScope';
import { readGarageItem } from '@/records/posts/garageItemReader';
import { type QueuedVkPost, type VkToGarageRequest, vkPostId } from '@/records/posts/vkQueue';
import { showConfirm } from '@/ui/showConfirm';
import { useGarageApi } from '../api/useGarageApi';
import { getComparableParts, REPLACE } from './useEditVkPost';
import { fetchSuggested, VK_POSTPONED_KEY, VK_SUGGESTED_KEY } from './vkQueue';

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

/** With a code the service itself tells what became of the move, also in a 5xx reply. */
export const readMoveFailure = (error: unknown): { code?: string; detail?: unknown } =>
  (isAxiosError(error) && error.response?.data) || {};

const getQueueKey = ({ source }: QueuedVkPost) =>
  source === 'suggested' ? VK_SUGGESTED_KEY : VK_POSTPONED_KEY;

type Move = {
  post: QueuedVkPost;
  /** The post as it was when the user began to change it, if that is another version. */
  seen?: QueuedVkPost;
  body: VkToGarageRequest;
};

/** The user's changes replace those parts of the post: asks if they have been changed at VK meanwhile. */
async function confirmChanges(
  { post, seen = post, body: { text, scheduled_at, attachments } }: Move,
  loadQueue: () => Promise<QueuedVkPost[]>,
) {
  const written = [text?.trimEnd(), scheduled_at, attachments];
  if (!written.some(Boolean)) return;
  const before = getComparableParts(seen);
  await confirmUnchanged(
    async () => {
      const now = (await loadQueue()).find((each) => vkPostId(each) === vkPostId(seen));
      return now && getComparableParts(now);
    },
    (now) =>
      !now ||
      written.every(
        (part, index) =>
          !part || [before[index], part].some((known) => isDeepEqual(now[index], known)),
      ),
    () => showConfirm(REPLACE),
  );
}

async function moveToGarage(
  client: QueryClient,
  move: Move,
  loadQueue: () => Promise<QueuedVkPost[]>,
) {
  const { post, body } = move;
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
    await confirmChanges(move, loadQueue);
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
      isUncertain: (error) =>
        isRefused(error) || (isOutcomeUnknown(error) && !readMoveFailure(error).code),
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
  const garage = useGarageApi(PERSONAL_SCOPE);
  return useMutation({
    mutationFn: (move: Move, { client }: { client: QueryClient }) =>
      runRepeatable(`move ${vkPostId(move.post)}`, () =>
        moveToGarage(client, move, () =>
          move.post.source === 'suggested' ? fetchSuggested() : garage.postponed(),
        ),
      ),
    meta: { silent: true, callerTellsError: true },
  });
}
