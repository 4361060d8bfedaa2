import {
  focusManager,
  type Query,
  type QueryClient,
  queryOptions,
  useQuery,
} from '@tanstack/react-query';
import { isCancel } from 'axios';
import type { Settings } from '@/records/settings/settings';
import { readSettingsRecord } from '@/records/settings/settingsReader';
import { api } from '../api/api';
import { validateReply } from '../api/validateReply';
import { getSessionCache } from '../cache/sessionCache';
import { atWork } from '../community/atWork';
import {
  type AccountSession,
  assertAccountSession,
  captureAccountSession,
  subscribeAccountSession,
} from '../session/accountSession';
import { runInAccountQueue } from '../session/runInAccountQueue';
import { readStoredSettings, SETTINGS_KEY, writeStoredSettings } from './storedSettings';
import { syncDeviceTimezone } from './timeZoneSync';

/** The queue of `runInAccountQueue` in which the settings are saved. */
export const SETTINGS_QUEUE = 'settings';

/**
 * The settings as the screens show them. `isUnconfirmed`: not as the service has sent them, but the copy on the phone,
 * or with changes whose save is still open. That is no reply, so it tells nothing about a save.
 */
export type ShownSettings = Settings & { isUnconfirmed?: true };

let lastNumber = 0;
let newest: { number: number; record: Settings } | undefined;

type PendingSave = {
  fields: Partial<Settings>;
  /** Once its outcome is unknown: the number of the last request before that. The reply to a later one decides. */
  openSince?: number;
};

const pendingSaves = new Map<object, PendingSave>();
/** Since the service has sent the settings last. */
let failedLoads = 0;

subscribeAccountSession(() => {
  newest = undefined;
  pendingSaves.clear();
  failedLoads = 0;
});

/** Shows the fields that a running save changes, also over records that arrive meanwhile. */
export const showPendingSave = (save: object, fields: Partial<Settings>) =>
  pendingSaves.set(save, { fields });

/** After an unknown outcome its fields stay on screen until the service tells. */
export function endPendingSave(save: object, isOutcomeUnknown = false): void {
  const pending = pendingSaves.get(save);
  if (pending && isOutcomeUnknown) pending.openSince = lastNumber;
  else pendingSaves.delete(save);
}

function withPendingFields(record: Settings): ShownSettings {
  if (pendingSaves.size === 0) return record;
  const changes = [...pendingSaves.values()].map(({ fields }) => fields);
  return Object.assign({}, record, ...changes, { isUnconfirmed: true });
}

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
  failedLoads = 0;
  for (const [save, { openSince = number }] of pendingSaves) {
    if (number > openSince) pendingSaves.delete(save);
  }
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
  const record = takeNewest(validateReply(data, readSettingsRecord), session, number);
  if (focusManager.isFocused()) void followTimezone(record, session);
  return record;
}

async function followTimezone({ timezone }: Settings, session: AccountSession) {
  const result = await syncDeviceTimezone(timezone, session).catch(() => {});
  if (result !== 'sent') return;
  void getSessionCache().queryClient.invalidateQueries({ queryKey: ['stats-best-time'] });
}

const settingsQuery = queryOptions({
  queryKey: SETTINGS_KEY,
  queryFn: async ({ signal }): Promise<ShownSettings> => {
    const session = captureAccountSession();
    try {
      return withPendingFields(await fetchSettings(session, signal));
    } catch (error) {
      assertAccountSession(session);
      if (isCancel(error)) throw error;
      failedLoads += 1;
      const stored = await readStoredSettings(session);
      if (stored) return { ...withPendingFields(stored), isUnconfirmed: true };
      throw error;
    }
  },
});

const JUST_LOADED_MS = 5000;
const CONFIRM_AFTER_MS = 5000;
const LONGEST_PAUSE_MS = 60_000;
const startedAt = Date.now();

/** False for the copy that is shown at the app's start: it can be older than the user's latest changes. */
export const isOfThisRun = ({ dataUpdatedAt }: { dataUpdatedAt: number }) =>
  dataUpdatedAt > startedAt;

/** Whether the service has sent these settings, since the app's start. */
export const isFromService = (state: { data?: ShownSettings; dataUpdatedAt: number }) =>
  isOfThisRun(state) && !state.data?.isUnconfirmed;

/** Screens that open at the same time share one request. */
const freshness = ({ state }: Pick<Query<ShownSettings>, 'state'>) =>
  isFromService(state) ? JUST_LOADED_MS : 0;

/** The account's settings, fetched again by each screen that opens, but never for a `snapshot`. */
export function useSettings({ snapshot = false } = {}) {
  return useQuery({
    ...settingsQuery,
    staleTime: snapshot ? Number.POSITIVE_INFINITY : freshness,
    refetchOnMount: !snapshot,
    // Another device may have changed them just now.
    refetchOnWindowFocus: snapshot ? false : 'always',
    refetchInterval({ state: { data } }) {
      if (data && !data.isUnconfirmed) return false;
      // No post can be written without the settings, so a failed first load is soon tried again.
      const pause = data ? CONFIRM_AFTER_MS * 1.5 ** failedLoads : 1000 * 2 ** failedLoads;
      return Math.min(LONGEST_PAUSE_MS, pause);
    },
  });
}

/**
 * The settings with the changes of other devices. Those that are younger than five seconds are good enough, unless a
 * `staleTime` of 0 says that each moment counts.
 */
export function getLatestSettings(
  client: QueryClient,
  staleTime: number | typeof freshness = freshness,
): Promise<Settings> {
  if (pendingSaves.size === 0) {
    return client.fetchQuery({ ...settingsQuery, staleTime });
  }
  // The cache shows changes that the service may not have yet: wait for their saves.
  const session = captureAccountSession();
  return runInAccountQueue(SETTINGS_QUEUE, () => fetchSettings(session));
}

/** For a pull: fetches the settings for the screens that show them, whatever is being fetched already. */
export function reloadSettings(client: QueryClient): Promise<void> {
  atWork.fire(false);
  return client.refetchQueries({ queryKey: SETTINGS_KEY });
}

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
