import { type QueryClient, skipToken, useMutation, useQuery } from '@tanstack/react-query';
import { isCancel } from 'axios';
import { z } from 'zod';
import { api } from '@/core/api/api';
import { isOutcomeUnknown, verifyWrite } from '@/core/api/outcome';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { lazyObject } from '@/records/lazyObject';
import { cutText } from '@/ui/format/cutText';
import { getPostKey } from '@/vk/wallPost';
import { removePosts } from './changeWall';
import type { CommunityPost } from './communityPost';
import { WRITE_UNKNOWN_TEXT } from './postWrites';
import { WALL_KEYS } from './wallKeys';
import { findPost, loadPostsByIds } from './wallPosts';

const PATH = '/vk/wall-delete-timers';
const TEXT_MAX = 512;

const WallDeleteTimerSchema = lazyObject(() => ({
  id: z.union([z.string(), z.number()]),
  owner_id: z.int(),
  post_id: z.int(),
  delete_at: z.string(),
  status: z.string(),
}));
/** The service's promise to delete one post at a time. */
export type WallDeleteTimer = z.output<typeof WallDeleteTimerSchema>;

export const isTimerActive = ({ status }: WallDeleteTimer) =>
  status === 'pending' || status === 'processing';

async function loadTimers(group_id: string): Promise<WallDeleteTimer[]> {
  const { data } = await api.get(PATH, { params: { group_id } });
  return z.array(WallDeleteTimerSchema).parse(data);
}

export function useWallDeleteTimers(groupId: string | null) {
  return useQuery({
    queryKey: WALL_KEYS.deleteTimers(groupId),
    queryFn: groupId ? () => loadTimers(groupId) : skipToken,
    staleTime: 30_000,
    meta: { silent: true },
  });
}

const isOf = (post: CommunityPost) => (timer: WallDeleteTimer) =>
  timer.owner_id === post.owner_id && timer.post_id === post.id;

const loadTimersInDoubt = (groupId: string) =>
  loadTimers(groupId).catch((error) => {
    throw isCancel(error) ? error : new Error(WRITE_UNKNOWN_TEXT);
  });

/** Whether VK has the post no longer: then it leaves the shown wall. Without an answer it counts as there. */
async function isGone(cache: QueryClient, vk: VkProxyClient | undefined, post: CommunityPost) {
  const found = vk ? await findPost(vk, post).catch(() => post) : post;
  if (!found) await removePosts(cache, post.group_id, [post]);
  return !found;
}

type Schedule = { post: CommunityPost; deleteAt: string; vk: VkProxyClient | undefined };

/** Sets the post's one timer or moves it, if the post is still there, which the result tells. */
export function useScheduleDeleteTimer() {
  return useMutation({
    meta: { callerTellsError: true },
    mutationFn: async ({ post, deleteAt, vk }: Schedule, { client }) => {
      // The service would take a timer for a post that is gone, too.
      if (await isGone(client, vk, post)) return { isPostGone: true };
      const { group_id, owner_id, id, text } = post;
      const post_text = text === '' ? null : cutText(text, TEXT_MAX);
      const isSet = (timer: WallDeleteTimer) =>
        isOf(post)(timer) &&
        isTimerActive(timer) &&
        Date.parse(timer.delete_at) === Date.parse(deleteAt);
      const body = { group_id, owner_id, post_id: id, delete_at: deleteAt, post_text };
      await verifyWrite<unknown>(
        api.post(PATH, body),
        async () => (await loadTimers(group_id)).some(isSet) || undefined,
      ).catch((error) => {
        throw isOutcomeUnknown(error) ? new Error(WRITE_UNKNOWN_TEXT) : error;
      });
      return { isPostGone: false };
    },
    onSettled: (_reply, _error, { post }, _ahead, { client }) => {
      void client.invalidateQueries({ queryKey: WALL_KEYS.deleteTimers(post.group_id) });
    },
  });
}

type Cancel = { post: CommunityPost; timer: WallDeleteTimer; vk: VkProxyClient | undefined };

/** Takes a timer back. It can go off meanwhile: the result tells whether the post is still there. */
export function useCancelDeleteTimer() {
  return useMutation({
    meta: { callerTellsError: true },
    mutationFn: async ({ post, timer, vk }: Cancel, { client }) => {
      let mayHaveFired = Date.parse(timer.delete_at) < Date.now() + 60_000;
      try {
        await api.delete(`${PATH}/${timer.id}`);
      } catch (error) {
        if (isCancel(error)) throw error;
        const timers = await loadTimersInDoubt(post.group_id);
        if (timers.some((each) => each.id === timer.id && isTimerActive(each))) throw error;
        mayHaveFired = true;
      }
      return { isPostGone: mayHaveFired && (await isGone(client, vk, post)) };
    },
    onSuccess: (_result, { post, timer }, _ahead, { client }) => {
      client.setQueryData<WallDeleteTimer[]>(WALL_KEYS.deleteTimers(post.group_id), (timers) =>
        timers?.map((each) => (each.id === timer.id ? { ...each, status: 'canceled' } : each)),
      );
    },
    onSettled: (_result, _error, { post }, _ahead, { client }) => {
      void client.invalidateQueries({ queryKey: WALL_KEYS.deleteTimers(post.group_id) });
    },
  });
}

/** Once their time has come, takes the posts off the shown wall that VK no longer has. */
export async function settleDueTimers(
  cache: QueryClient,
  vk: VkProxyClient,
  groupId: string,
  due: WallDeleteTimer[],
) {
  const { posts } = await loadPostsByIds(vk, groupId, due);
  const left = new Set(posts.map(getPostKey));
  const gone = due
    .map(({ owner_id, post_id }) => ({ owner_id, id: post_id }))
    .filter((ref) => !left.has(getPostKey(ref)));
  if (gone.length > 0) await removePosts(cache, groupId, gone);
  await cache.invalidateQueries({ queryKey: WALL_KEYS.deleteTimers(groupId) });
}
