import {
  type QueryClient,
  queryOptions,
  useMutation,
  useQuery,
  useQueryClient,
} from '@tanstack/react-query';
import { isCancel } from 'axios';
import { inTurn } from '@/platform/store/inTurn';
import type { Settings } from '@/records/settings/settings';
import { readSettingsRecord } from '@/records/settings/settingsReader';
import { getSessionCache } from '../cache/sessionCache';
import { api } from '../service/api';
import { arrived } from '../service/arrivals';
import { isOutcomeUnknown } from '../service/outcome';
import {
  type AccountSession,
  assertAccountSession,
  captureAccountSession,
  isAccountSessionCurrent,
} from '../session/accountSession';
import {
  changesAi,
  isUndone,
  rebaseSettings,
  type SettingsBody,
  withBody,
  withoutServiceKept,
} from './settingsBody';
import { readSettingsCopy, writeSettingsCopy } from './settingsCopy';
import { buildSettingsPayload, formFromServer, type SettingsForm } from './settingsForm';

export const SETTINGS_KEY = ['settings'] as const;

/** What the service itself holds, never the device's copy. */
export async function readSettings(
  session: AccountSession,
  signal?: AbortSignal,
): Promise<Settings> {
  const { data } = await api.get('/settings', { signal, _accountSession: session });
  const record = arrived(data, readSettingsRecord);
  await writeSettingsCopy(record, session);
  assertAccountSession(session);
  return record;
}

const settingsQuery = queryOptions({
  queryKey: SETTINGS_KEY,
  queryFn: async ({ signal }) => {
    const session = captureAccountSession();
    try {
      return await readSettings(session, signal);
    } catch (error) {
      assertAccountSession(session);
      if (isCancel(error)) throw error;
      const copy = await readSettingsCopy(session);
      if (copy) return copy;
      throw error;
    }
  },
});

/** The account's settings, loaded anew with every screen that reads them; a `snapshot` stays as it is. */
export function useSettings({ snapshot = false } = {}) {
  return useQuery({
    ...settingsQuery,
    staleTime: snapshot ? Number.POSITIVE_INFINITY : 0,
    refetchOnMount: !snapshot,
    refetchOnWindowFocus: !snapshot,
    // Nothing can be written without them, so after a bad start they are asked for until they come.
    refetchInterval: ({ state }) =>
      !state.data && Math.min(60_000, 1000 * 2 ** state.errorUpdateCount),
  });
}

/** Counts what changes the record from here, so that a second look knows whether it still matters. */
let lastTurn = 0;

function takeTurn<T>(session: AccountSession, act: (turn: number) => Promise<T>): Promise<T> {
  const turn = ++lastTurn;
  return inTurn(`settings:${session.id}`, () => act(turn));
}

/**
 * Saves follow one another, each on top of what is stored by then, so that none undoes another. Another
 * device that saved at the same moment can still have undone this one, and a save can get lost, so
 * `build` may run again.
 */
function writeSettings(
  session: AccountSession,
  build: (stored: Settings) => SettingsBody,
  { isRepeat = false } = {},
): Promise<Settings> {
  return takeTurn(session, async (turn) => {
    let stored = await readSettings(session);
    for (let tries = 1; ; tries++) {
      const body = withoutServiceKept(build(stored));
      const { saved, failure } = await postSettings(session, body);
      const now = await readSoon(session).catch(() => saved);
      assertAccountSession(session);
      if (!now) throw failure;
      const before = { stored, saved: saved ?? withBody(stored, body) };
      if (!isUndone(body, { ...before, now })) {
        const isStillUndone = (later: Settings) => isUndone(body, { ...before, now: later });
        if (!isRepeat) lookAgain(session, turn, isStillUndone, build);
        return now;
      }
      if (tries === 3 && failure) throw failure;
      if (tries === 3) return now;
      stored = now;
    }
  });
}

const SECOND_LOOK_MS = 1500;

/**
 * A device on a slow line may have read the record before a save and write it after that save was looked
 * at. One later look tells, unless the app slept meanwhile: by then somebody may have meant it.
 */
function lookAgain(
  session: AccountSession,
  turn: number,
  isUndoneNow: (now: Settings) => boolean,
  build: (stored: Settings) => SettingsBody,
) {
  const savedAt = Date.now();
  const isDue = () =>
    turn === lastTurn &&
    isAccountSessionCurrent(session) &&
    Date.now() - savedAt < 4 * SECOND_LOOK_MS;
  setTimeout(async () => {
    try {
      if (!isDue() || !isUndoneNow(await readSettings(session)) || !isDue()) return;
      const saved = await writeSettings(session, build, { isRepeat: true });
      await showSettings(getSessionCache().queryClient, saved);
    } catch (error) {
      console.warn('Settings: second look failed:', (error as Error).message);
    }
  }, SECOND_LOOK_MS);
}

/** Waits its turn among the saves, so that none under way brings back what `act` takes away. */
export const betweenSaves = <T>(act: () => Promise<T>): Promise<T> =>
  takeTurn(captureAccountSession(), act);

/** The record as saved, or the failure that leaves open whether it is. */
async function postSettings(
  session: AccountSession,
  body: SettingsBody,
): Promise<{ saved?: Settings; failure?: unknown }> {
  try {
    const { data } = await api.post('/settings', body, { _accountSession: session });
    const saved = arrived(data, readSettingsRecord);
    await writeSettingsCopy(saved, session);
    return { saved };
  } catch (failure) {
    if (!isOutcomeUnknown(failure)) throw failure;
    return { failure };
  }
}

/** The save has ended already, so nobody waits long for this one. */
function readSoon(session: AccountSession): Promise<Settings> {
  const patience = new AbortController();
  const timer = setTimeout(() => patience.abort(), 3000);
  return readSettings(session, patience.signal).finally(() => clearTimeout(timer));
}

async function showSettings(queryClient: QueryClient, record: Settings) {
  await queryClient.cancelQueries({ queryKey: SETTINGS_KEY });
  queryClient.setQueryData(SETTINGS_KEY, record);
}

/** Puts on screen what the service holds by now. */
export async function refreshSettings(
  session = captureAccountSession(),
  signal?: AbortSignal,
): Promise<Settings> {
  const record = await readSettings(session, signal);
  await showSettings(getSessionCache().queryClient, record);
  assertAccountSession(session);
  return record;
}

type Change = SettingsBody | ((stored: Settings) => SettingsBody);

/**
 * Saves fields that were changed in the record as shown. A form that holds values of its own passes
 * a function instead: it takes over what is stored now, then returns the body.
 */
export function useSaveSettings() {
  const queryClient = useQueryClient();
  return useMutation({
    mutationKey: SETTINGS_KEY,
    mutationFn: (change: Change) => saveChange(queryClient, change),
    onError: () => {
      void queryClient.invalidateQueries({ queryKey: SETTINGS_KEY, refetchType: 'all' });
    },
    // The screen that saves says why it failed.
    meta: { silent: true },
  });
}

// An earlier save's reply would hide what a later one already shows.
const isLastSave = (queryClient: QueryClient) =>
  queryClient.isMutating({ mutationKey: SETTINGS_KEY }) <= 1;

async function saveChange(queryClient: QueryClient, change: Change): Promise<Settings> {
  const session = captureAccountSession();
  await queryClient.cancelQueries({ queryKey: SETTINGS_KEY });
  const shown = () => queryClient.getQueryData<Settings>(SETTINGS_KEY);
  const base = shown();
  if (base && typeof change !== 'function' && !changesAi(change, base)) {
    queryClient.setQueryData(SETTINGS_KEY, withBody(base, change));
  }
  const early = shown();
  let isAiChanged = false;
  try {
    const saved = await writeSettings(session, (stored) => {
      const body =
        typeof change === 'function' ? change(stored) : rebaseSettings(change, base, stored);
      isAiChanged = changesAi(body, stored);
      return body;
    });
    if (isLastSave(queryClient)) await showSettings(queryClient, saved);
    if (isAiChanged) {
      void queryClient.invalidateQueries({ queryKey: ['ai', 'models'] });
      void queryClient.resetQueries({ queryKey: ['ai', 'balance'] });
    }
    return saved;
  } catch (error) {
    if (early && shown() === early) queryClient.setQueryData(SETTINGS_KEY, base);
    throw error;
  }
}

/** Changes the settings as they are stored now, for screens outside the settings tab. `mutate` may run again. */
export async function saveSettings(
  mutate: (form: SettingsForm) => SettingsForm,
): Promise<{ saved: Settings }> {
  const { queryClient } = getSessionCache();
  const session = captureAccountSession();
  const saved = await writeSettings(session, (stored) =>
    buildSettingsPayload(mutate(formFromServer(stored)), stored),
  );
  await showSettings(queryClient, saved);
  assertAccountSession(session);
  return { saved };
}
