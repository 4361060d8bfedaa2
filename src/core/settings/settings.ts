import { type Query, type QueryClient, queryOptions, useQuery } from '@tanstack/react-query';
import { isCancel } from 'axios';
import type { Settings } from '@/records/settings/settings';
import { readSettingsRecord } from '@/records/settings/settingsReader';
import { api } from '../api/api';
import { validateReply } from '../api/validateReply';
import { getSessionCache } from '../cache/sessionCache';
import {
  type AccountSession,
  assertAccountSession,
  captureAccountSession,
  subscribeAccountSession,
} from '../session/accountSession';
import { runInAccountQueue } from '../session/runInAccountQueue';
import { readStoredSettings, writeStoredSettings } from './storedSettings';

export const SETTINGS_KEY = ['settings'] as const;

/** The queue of `runInAccountQueue` in which the settings are saved. */
export const SETTINGS_QUEUE = 'settings';

let lastNumber = 0;
let newest: { number: number; record: Settings } | undefined;
/** The fields that running saves change, by save. Records that arrive meanwhile are shown with them. */
export const pendingFields = new Map<object, Partial<Settings>>();

subscribeAccountSession(() => {
  newest = undefined;
  pendingFields.clear();
});

const withPendingFields = (record: Settings): Settings =>
  Object.assign({}, record, ...pendingFields.values());

/**
 * Stores a record that has arrived, and returns it, or the newer one that has overtaken it on a slow line. Requests
 * are numbered when they are sent; the reply to a save is newer than all of them.
 */
export function takeNewest(
  record: Settings,
  session: AccountSession,
  number = ++lastNumber,
): Settings {
  if (newest && newest.number > number) return newest.record;
  newest = { number, record };
  void writeStoredSettings(record, session);
  return record;
}

/** Fetches the settings from the service, never from the device. */
export async function fetchSettings(
  session: AccountSession,
  signal?: AbortSignal,
): Promise<Settings> {
  const number = ++lastNumber;
  const { data } = await api.get('/settings', { signal, _accountSession: session });
  return takeNewest(validateReply(data, readSettingsRecord), session, number);
}

const settingsQuery = queryOptions({
  queryKey: SETTINGS_KEY,
  queryFn: async ({ signal }) => {
    const session = captureAccountSession();
    try {
      return withPendingFields(await fetchSettings(session, signal));
    } catch (error) {
      assertAccountSession(session);
      if (isCancel(error)) throw error;
      const stored = await readStoredSettings(session);
      if (stored) return withPendingFields(stored);
      throw error;
    }
  },
});

const JUST_LOADED_MS = 5000;
const startedAt = Date.now();

/** Screens that open at the same time share one request; data persisted by an earlier run is always stale. */
const freshness = ({ state }: Pick<Query<Settings>, 'state'>) =>
  state.dataUpdatedAt > startedAt ? JUST_LOADED_MS : 0;

/** The account's settings, fetched again by each screen that opens, but never for a `snapshot`. */
export function useSettings({ snapshot = false } = {}) {
  return useQuery({
    ...settingsQuery,
    staleTime: snapshot ? Number.POSITIVE_INFINITY : freshness,
    refetchOnMount: !snapshot,
    // Another device may have changed them just now.
    refetchOnWindowFocus: snapshot ? false : 'always',
    // No post can be written without the settings, so a failed first load is retried until it succeeds.
    refetchInterval: ({ state }) =>
      !state.data && Math.min(60_000, 1000 * 2 ** state.errorUpdateCount),
  });
}

/** The settings with the changes of other devices; fetched unless they are younger than five seconds. */
export function getLatestSettings(client: QueryClient): Promise<Settings> {
  if (pendingFields.size === 0) {
    return client.fetchQuery({ ...settingsQuery, staleTime: JUST_LOADED_MS });
  }
  // The cache shows changes that the service may not have yet: wait for their saves.
  const session = captureAccountSession();
  return runInAccountQueue(SETTINGS_QUEUE, () => fetchSettings(session));
}

/** Fetches the settings for the screens that show them, whatever is being fetched already. */
export const reloadSettings = (client: QueryClient): Promise<void> =>
  client.refetchQueries({ queryKey: SETTINGS_KEY });

/** Puts the record into the cache; cancels a running fetch, which could bring back an older one. */
export async function showSettings(queryClient: QueryClient, record: Settings): Promise<void> {
  await queryClient.cancelQueries({ queryKey: SETTINGS_KEY });
  queryClient.setQueryData(SETTINGS_KEY, withPendingFields(record));
}

/** Fetches the settings into the cache. */
export async function refreshSettings(
  session = captureAccountSession(),
  signal?: AbortSignal,
): Promise<Settings> {
  const record = await fetchSettings(session, signal);
  await showSettings(getSessionCache().queryClient, record);
  assertAccountSession(session);
  return record;
}
