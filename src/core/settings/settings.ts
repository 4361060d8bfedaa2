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
} from '../session/accountSession';
import { readSettingsCopy, writeSettingsCopy } from './storedSettings';

export const SETTINGS_KEY = ['settings'] as const;

/** What the service itself holds, never the device's copy. */
export async function fetchSettings(
  session: AccountSession,
  signal?: AbortSignal,
): Promise<Settings> {
  const { data } = await api.get('/settings', { signal, _accountSession: session });
  const record = validateReply(data, readSettingsRecord);
  void writeSettingsCopy(record, session);
  return record;
}

const settingsQuery = queryOptions({
  queryKey: SETTINGS_KEY,
  queryFn: async ({ signal }) => {
    const session = captureAccountSession();
    try {
      return await fetchSettings(session, signal);
    } catch (error) {
      assertAccountSession(session);
      if (isCancel(error)) throw error;
      const copy = await readSettingsCopy(session);
      if (copy) return copy;
      throw error;
    }
  },
});

const JUST_LOADED_MS = 5000;
const startedAt = Date.now();

/** The screens that open together at the start read the record once; one that an earlier run has left is old at once. */
const freshness = ({ state }: Pick<Query<Settings>, 'state'>) =>
  state.dataUpdatedAt > startedAt ? JUST_LOADED_MS : 0;

/** The account's settings, loaded anew with every screen that reads them; a `snapshot` stays as it is. */
export function useSettings({ snapshot = false } = {}) {
  return useQuery({
    ...settingsQuery,
    staleTime: snapshot ? Number.POSITIVE_INFINITY : freshness,
    refetchOnMount: !snapshot,
    // Another device may have changed them just now.
    refetchOnWindowFocus: snapshot ? false : 'always',
    // Nothing can be written without them, so after a bad start they are asked for until they come.
    refetchInterval: ({ state }) =>
      !state.data && Math.min(60_000, 1000 * 2 ** state.errorUpdateCount),
  });
}

/** The settings as another device may have changed them; what was read just now will do. */
export const latestSettings = (client: QueryClient): Promise<Settings> =>
  client.fetchQuery({ ...settingsQuery, staleTime: JUST_LOADED_MS });

/** Puts the record on screen; a load that began earlier can't take it off again. */
export async function showSettings(queryClient: QueryClient, record: Settings): Promise<void> {
  await queryClient.cancelQueries({ queryKey: SETTINGS_KEY });
  queryClient.setQueryData(SETTINGS_KEY, record);
}

/** Puts on screen what the service holds by now. */
export async function refreshSettings(
  session = captureAccountSession(),
  signal?: AbortSignal,
): Promise<Settings> {
  const record = await fetchSettings(session, signal);
  await showSettings(getSessionCache().queryClient, record);
  assertAccountSession(session);
  return record;
}
