import { api } from '@/core/api/api';
import { validateListReply } from '@/core/api/validateReply';
import {
  type GuardEvent,
  type GuardEventsPage,
  type GuardStats,
  GuardStatsSchema,
} from '@/records/settings/guard';
import { readGuardEvent } from '@/records/settings/guardReader';
import { guardBase } from './guardPaths';

const EVENTS_PAGE = 50;

/**
 * `next` is the cursor of the next page. It is stored because the last event can be removed from this page, and includes
 * that event's moment, which others can share.
 */
export type EventsPage = Omit<GuardEventsPage, 'stats_7d'> & {
  stats_7d: GuardStats | undefined;
  next: string | undefined;
};

/** The journal of a community's guard: events older than `before`, the newest first. */
export async function loadEvents(gid: string, before?: string): Promise<EventsPage> {
  const params = { limit: EVENTS_PAGE, before };
  const { data } = await api.get(`${guardBase(gid)}/events`, { params });
  const items = validateListReply<GuardEvent>(data?.items, readGuardEvent, {
    isFirstPage: !before,
  });
  const isFull = data.items.length >= EVENTS_PAGE;
  const last = items.at(-1)?.created_at;
  // Only a page of a single moment would come again.
  const next = last && toCursor(last) === before ? last : last && toCursor(last);
  const stats_7d = data.stats_7d && GuardStatsSchema.safeParse(data.stats_7d).data;
  return { ...data, items, stats_7d, next: isFull ? next : undefined };
}

/** The cursor of the events up to this moment. */
export const toCursor = (moment: string) => new Date(Date.parse(moment) + 1).toISOString();

export const isDeletion = ({ action }: GuardEvent) =>
  action === 'deleted' || action === 'deleted_banned';
