import {
  type InfiniteData,
  type QueryClient,
  useInfiniteQuery,
  useQueryClient,
} from '@tanstack/react-query';
import {
  getCommentKey,
  showAgain,
  showRestoredComments,
} from '@/comments/deletion/deletedComments';
import { refetchComments } from '@/comments/refetchComments';
import { api } from '@/core/api/api';
import { createOnceRunner } from '@/core/api/createOnceRunner';
import { validateReply } from '@/core/api/validateReply';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { changeCached } from '@/core/cache/refetchOutdated';
import { uniqueBy } from '@/core/uniqueBy';
import type { BanTerm, GuardEvent } from '@/records/settings/guard';
import { readGuardEvent } from '@/records/settings/guardReader';
import { getCommunityOwnerId } from '@/vk/community';
import { useAdminVkApi } from '@/vk/useAdminVkApi';
import { type BanTarget, confirmUnban } from '../data/bans';
import { isForTerm } from '../data/banTerms';
import { type EventsPage, loadEvents, toCursor } from '../data/guardEvents';
import { GROUP_KEY, GUARD_KEY, guardBase } from '../data/guardPaths';

/** The event as the journal has it now. */
async function findEvent(gid: string, { id, created_at }: GuardEvent) {
  return (await loadEvents(gid, toCursor(created_at))).items.find((event) => event.id === id);
}

/** The journal of a community's guard, newest events first. */
export function useGuardEvents(gid: string) {
  const vk = useAdminVkApi();
  return useInfiniteQuery({
    queryKey: GUARD_KEY(gid, 'events'),
    queryFn: async ({ pageParam, client }) => {
      const page = await loadEvents(gid, pageParam);
      // Another device may have restored what was deleted on this one.
      void revealRestored(client, vk, gid, page.items);
      return page;
    },
    initialPageParam: undefined as string | undefined,
    getNextPageParam: ({ next }) => next,
    select: ({ pages }) => ({
      events: uniqueBy(
        pages.flatMap(({ items }) => items),
        ({ id }) => id,
      ),
      stats: pages[0]?.stats_7d,
      failed: pages[0]?.failed_24h ?? 0,
    }),
    staleTime: 0,
    meta: { silent: true },
  });
}

async function revealRestored(
  client: QueryClient,
  vk: VkProxyClient | undefined,
  gid: string,
  events: readonly GuardEvent[],
) {
  const restored = events.filter(({ action }) => action === 'restored');
  if (!vk || restored.length === 0) return;
  const marks = await Promise.all(restored.map((event) => findMarks(client, vk, gid, event)));
  await showRestoredComments(client, vk, marks.flat());
}

/**
 * The keys under which the comment may be remembered as deleted: with the short name of its community, or with
 * the id.
 */
async function findMarks(
  client: QueryClient,
  vk: VkProxyClient | undefined,
  gid: string,
  { source, comment_id }: GuardEvent,
) {
  // Comments in discussions have ids of their own, which can equal those of comments on the wall.
  if (source !== 'wall') return [];
  const owner = vk && (await getCommunityOwnerId(client, vk, gid).catch(() => undefined));
  return [gid, ...(owner ? [Number(owner)] : [])].map((wall) => getCommentKey(wall, comment_id));
}

/** Changes the loaded events, for example after one was restored. */
function changeEvents(
  client: QueryClient,
  gid: string,
  change: (events: GuardEvent[]) => GuardEvent[],
) {
  changeCached<InfiniteData<EventsPage>>(client, GUARD_KEY(gid, 'events'), (data) => ({
    ...data,
    pages: data.pages.map((page) => ({ ...page, items: change(page.items) })),
  }));
}

const restorations = createOnceRunner('guard_restorations');
const removals = createOnceRunner('guard_removals');

export const useIsRestoring = ({ id }: GuardEvent) => restorations.useStatus(id) !== undefined;
export const useIsRemoving = ({ id }: GuardEvent) => removals.useStatus(id) !== undefined;

/** A restored comment frees its author from any ban, also from one that a colleague has made since. */
async function confirmAuthorFreed(
  at: Omit<BanTarget, 'ownerId'>,
  { action, ban_term, created_at, from_id: ownerId }: GuardEvent,
) {
  if (action !== 'deleted_banned' || !ban_term) return;
  // The user may have banned him much later, from the journal.
  const since = Date.parse(created_at);
  await confirmUnban({ ...at, ownerId }, ({ end_date }) =>
    isForTerm(end_date, ban_term as BanTerm, since),
  );
}

/** Returns a function that restores an event's comment. */
export function useRestoreEvent(gid: string) {
  const client = useQueryClient();
  const vk = useAdminVkApi();
  return async (event: GuardEvent): Promise<void> => {
    const restored = await restorations
      .change(event.id, {
        prepare: async () => vk && confirmAuthorFreed({ client, vk, gid }, event),
        send: async () => {
          const { data } = await api.post(`${guardBase(gid)}/events/${event.id}/restore`);
          return validateReply<GuardEvent>(data, readGuardEvent);
        },
        findDone: async () => {
          const now = await findEvent(gid, event);
          return now?.action === 'restored' ? now : undefined;
        },
      })
      .finally(() => {
        // The author's ban is lifted, too. And a colleague may have removed the event.
        void client.invalidateQueries({ queryKey: GROUP_KEY(gid) });
        refetchComments(client);
      });
    changeEvents(client, gid, (events) =>
      events.map((each) => (each.id === restored.id ? restored : each)),
    );
    await showAgain(await findMarks(client, vk, gid, restored));
  };
}

/** Returns a function that removes an event from the journal. */
export function useDeleteEvent(gid: string) {
  const client = useQueryClient();
  return async (event: GuardEvent): Promise<void> => {
    const queryKey = GUARD_KEY(gid, 'events');
    await removals
      .change(event.id, {
        send: () => api.delete(`${guardBase(gid)}/events/${event.id}`),
        findDone: async () => !(await findEvent(gid, event)) || undefined,
      })
      .catch((error) => {
        void client.invalidateQueries({ queryKey });
        throw error;
      });
    changeEvents(client, gid, (events) => events.filter(({ id }) => id !== event.id));
    void client.invalidateQueries({ queryKey, refetchType: 'none' });
  };
}
