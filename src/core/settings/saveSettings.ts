import { runSerially } from '@/platform/store/runSerially';
import type { Settings } from '@/records/settings/settings';
import { readSettingsRecord } from '@/records/settings/settingsReader';
import { api } from '../api/api';
import { isOutcomeUnknown } from '../api/outcome';
import { validateReply } from '../api/validateReply';
import { getSessionCache } from '../cache/sessionCache';
import {
  type AccountSession,
  assertAccountSession,
  captureAccountSession,
  isAccountSessionCurrent,
} from '../session/accountSession';
import { fetchSettings, SETTINGS_KEY, showSettings } from './settings';
import {
  buildSettingsPayload,
  formFromServer,
  groupBody,
  type SettingsBody,
  type SettingsForm,
} from './settingsForm';
import { writeSettingsCopy } from './storedSettings';
import { wasOverwritten } from './wasOverwritten';

/** Gives the fields that become others, made from what is stored now. It may be asked again. */
export type SettingsChange = (stored: Settings) => SettingsBody;

/** Changes the account's settings in the shape that forms have; for what no hook can do. */
export async function saveSettings(
  mutate: (form: SettingsForm) => SettingsForm,
): Promise<{ saved: Settings }> {
  const saved = await changeSettings((stored) =>
    buildSettingsPayload(mutate(formFromServer(stored)), stored),
  );
  return { saved };
}

/**
 * Changes the account's settings; resolves with the record as it is then. Each save goes on top of what is
 * stored by its turn, so that none undoes another. A device that saves at the same moment can still undo it,
 * and a reply can get lost: what the service holds afterwards tells, and the save is repeated if need be.
 */
export async function changeSettings(
  change: SettingsChange,
  { isRepeat = false } = {},
): Promise<Settings> {
  const session = captureAccountSession();
  const { queryClient } = getSessionCache();
  const saving = runInSettingsQueue(() => write(session, change));
  const turn = lastTurn;
  try {
    const { now, isUndoneIn, isAiChanged } = await saving;
    await showSettings(queryClient, now);
    if (isAiChanged) {
      void queryClient.invalidateQueries({ queryKey: ['ai', 'models'] });
      void queryClient.resetQueries({ queryKey: ['ai', 'balance'] });
    }
    if (!isRepeat) lookAgain(session, turn, isUndoneIn, change);
    assertAccountSession(session);
    return now;
  } catch (error) {
    void queryClient.invalidateQueries({ queryKey: SETTINGS_KEY, refetchType: 'all' });
    throw error;
  }
}

/** Counts what changes the record from here, so that a second look knows whether it still matters. */
let lastTurn = 0;

/** Waits its turn among the saves, so that none under way brings back what `act` takes away. */
export function runInSettingsQueue<T>(act: () => Promise<T>): Promise<T> {
  lastTurn += 1;
  return runSerially(`settings:${captureAccountSession().id}`, act);
}

async function write(session: AccountSession, change: SettingsChange) {
  let stored = await fetchSettings(session);
  for (let tries = 1; ; tries++) {
    const before = stored;
    const body = bodyOf(before, change(before));
    const { saved = { ...before, ...body } as Settings, failure } = await post(session, body);
    const now = await readSoon(session).catch(() => {
      if (failure) throw failure;
      return saved;
    });
    assertAccountSession(session);
    const isUndoneIn = (later: Settings) => wasOverwritten(body, before, saved, later);
    const isThere = !isUndoneIn(now);
    if (!isThere && tries === 3 && failure) throw failure;
    if (isThere || tries === 3) return { now, isUndoneIn, isAiChanged: changesAi(body, before) };
    stored = now;
  }
}

/** The whole record, as the service wants it. */
function bodyOf(stored: Settings, changed: SettingsBody): SettingsBody {
  const body: SettingsBody = {
    ...buildSettingsPayload(formFromServer(stored), stored),
    ...changed,
  };
  return { ...body, groups: body.groups?.map(groupBody) };
}

/** The record as saved, or the failure that leaves open whether it is. */
async function post(
  session: AccountSession,
  body: SettingsBody,
): Promise<{ saved?: Settings; failure?: unknown }> {
  try {
    const { data } = await api.post('/settings', body, { _accountSession: session });
    const saved = validateReply(data, readSettingsRecord);
    void writeSettingsCopy(saved, session);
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
  return fetchSettings(session, patience.signal).finally(() => clearTimeout(timer));
}

/** Whether the list of models and the balance will be others. */
export function changesAi(body: SettingsBody, stored: Settings): boolean {
  const keys = [
    'ai_provider',
    'ai_model',
    'ai_api_key_groq',
    'ai_api_key_proxyapi',
    'ai_api_key_openrouter',
  ] as const;
  return keys.some((key) => key in body && body[key] !== stored[key]);
}

const SECOND_LOOK_MS = 1500;

/**
 * A device on a slow line may have read the record before a save and write it after that save was looked
 * at. One later look tells, unless the app slept meanwhile: by then somebody may have meant it.
 */
function lookAgain(
  session: AccountSession,
  turn: number,
  isUndoneIn: (now: Settings) => boolean,
  change: SettingsChange,
) {
  const savedAt = Date.now();
  const isDue = () =>
    turn === lastTurn &&
    isAccountSessionCurrent(session) &&
    Date.now() - savedAt < 4 * SECOND_LOOK_MS;
  setTimeout(async () => {
    try {
      if (!isDue() || !isUndoneIn(await fetchSettings(session)) || !isDue()) return;
      await changeSettings(change, { isRepeat: true });
    } catch (error) {
      console.warn('Settings: second look failed:', (error as Error).message);
    }
  }, SECOND_LOOK_MS);
}
