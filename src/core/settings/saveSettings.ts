import { isCancel } from 'axios';
import { deleteCopiedKeys } from '@/platform/clipboard';
import type { Settings } from '@/records/settings/settings';
import { readSettingsRecord } from '@/records/settings/settingsReader';
import { api } from '../api/api';
import { validateReply } from '../api/validateReply';
import {
  askUntilAnswered,
  clientErrorStatus,
  isOutcomeUnknown,
  verifyWrite,
} from '../api/writeOutcome';
import { getSessionCache } from '../cache/sessionCache';
import { getFailureText } from '../errors/tellError';
import {
  type AccountSession,
  assertAccountSession,
  captureAccountSession,
  isAccountSessionCurrent,
} from '../session/accountSession';
import { runInAccountQueue } from '../session/runInAccountQueue';
import { toast } from '../toast';
import {
  endPendingSave,
  fetchSettings,
  SETTINGS_QUEUE,
  showSettings,
  takeNewest,
} from './settings';
import {
  buildSettingsPayload,
  formFromServer,
  type SettingsBody,
  type SettingsForm,
  toGroupBody,
} from './settingsForm';
import { SETTINGS_KEY } from './storedSettings';
import { wasOverwritten } from './wasOverwritten';

/**
 * Returns the fields to change. It is called again with newer settings when a save is retried, so it must be
 * pure.
 */
export type SettingsChange = (stored: Settings) => SettingsBody;

/** Changes the account's settings outside components, with a function that edits their form. */
export const saveSettings = (mutate: (form: SettingsForm) => SettingsForm): Promise<Settings> =>
  changeSettings((stored) => buildSettingsPayload(mutate(formFromServer(stored)), stored));

/**
 * Changes the account's settings and resolves with the saved record. The service only takes the whole record,
 * without a revision, so two devices can overwrite each other. Therefore saves wait in a queue, each changes
 * freshly fetched settings, and afterwards the settings are fetched again: the save is retried if its reply was
 * lost or another device has overwritten it.
 */
export async function changeSettings(
  change: SettingsChange,
  { isRetry = false } = {},
): Promise<Settings> {
  const session = captureAccountSession();
  const { queryClient } = getSessionCache();
  const saving = runInSettingsQueue(() => saveWithRetries(session, change));
  const saveNumber = lastSaveNumber;
  try {
    const { now, isOverwrittenIn, isAiChanged } = await saving;
    endPendingSave(change);
    await showSettings(queryClient, now);
    if (isAiChanged) {
      void queryClient.invalidateQueries({ queryKey: ['ai', 'models'] });
      void queryClient.resetQueries({ queryKey: ['ai', 'balance'] });
    }
    if (!isRetry) recheckLater(session, saveNumber, isOverwrittenIn, change);
    assertAccountSession(session);
    return now;
  } catch (error) {
    endPendingSave(change, isOutcomeUnknown(error));
    void queryClient.invalidateQueries({ queryKey: SETTINGS_KEY, refetchType: 'all' });
    // It may have changed the provider.
    if (isOutcomeUnknown(error)) void queryClient.invalidateQueries({ queryKey: ['ai'] });
    throw error;
  }
}

/** Counts the saves of this device: `recheckLater` does nothing after a newer one. */
let lastSaveNumber = 0;

function runInSettingsQueue<T>(act: () => Promise<T>): Promise<T> {
  lastSaveNumber += 1;
  return runInAccountQueue(SETTINGS_QUEUE, act);
}

/**
 * Disconnects something with a request of its own, which `findDone` verifies. A save sends the whole record, as it
 * was before: so this waits for the running ones and holds back later ones. It checks once more after 1.5 seconds,
 * for a save of another device or without a reply, and then disconnects again.
 */
export function disconnectInSettings<Reply>(
  send: () => Promise<Reply>,
  findDone: () => Promise<Reply | undefined>,
): Promise<Reply> {
  const session = captureAccountSession();
  return runInSettingsQueue(async () => {
    const done = await verifyWrite(send(), findDone);
    await new Promise((resolve) => setTimeout(resolve, RECHECK_DELAY_MS));
    const isUndone = (await findDone().catch(() => done)) === undefined;
    // The next account must stay connected, and signed in.
    assertAccountSession(session);
    return isUndone ? verifyWrite(send(), findDone) : done;
  }).catch((error) => {
    void getSessionCache().queryClient.invalidateQueries({ queryKey: SETTINGS_KEY });
    throw error;
  });
}

/** Waits for the running saves, and holds back later ones until `release` is called. */
export function holdSaves(): { isHeld: Promise<void>; release: () => void } {
  let release = () => {};
  const released = new Promise<void>((resolve) => {
    release = resolve;
  });
  const isHeld = new Promise<void>((resolve, reject) => {
    runInSettingsQueue(() => {
      resolve();
      return released;
    }).catch(reject);
  });
  return { isHeld, release };
}

/** Checks once more whether a login is still in the settings, and saves it again if a late save has removed it. */
export function keepLogin(before: Settings, saved: Settings): void {
  const body = { vk_token: saved.vk_token };
  const isOverwrittenIn = (later: Settings) => wasOverwritten(body, before, saved, later);
  recheckLater(captureAccountSession(), lastSaveNumber, isOverwrittenIn, () => body);
}

async function saveWithRetries(session: AccountSession, change: SettingsChange) {
  let stored = await fetchSettings(session);
  for (let tries = 1; ; tries++) {
    const before = stored;
    const body = buildFullBody(before, change(before));
    const { saved = { ...before, ...body } as Settings, failure } = await post(session, body);
    if (clientErrorStatus(failure) === BOT_CONFLICT) {
      if (tries === 3) throw failure;
      stored = await fetchSettings(session);
      continue;
    }
    const now = failure
      ? await askUntilAnswered(() => fetchSettings(session)).catch((error) => {
          throw isCancel(error) ? error : failure;
        })
      : await fetchWithTimeout(session).catch(() => saved);
    assertAccountSession(session);
    const isOverwrittenIn = (later: Settings) => wasOverwritten(body, before, saved, later);
    const isSaved = !isOverwrittenIn(now);
    if (!isSaved && tries === 3 && failure) throw failure;
    if (isSaved) {
      const older = readKeys(before);
      void deleteCopiedKeys(readKeys(body).filter((key) => !older.includes(key)));
    }
    if (isSaved || tries === 3)
      return { now, isOverwrittenIn, isAiChanged: changesAi(body, before) };
    stored = now;
  }
}

/** The service takes only the whole record. */
function buildFullBody(stored: Settings, changed: SettingsBody): SettingsBody {
  const body: SettingsBody = {
    ...buildSettingsPayload(formFromServer(stored), stored),
    ...changed,
  };
  return { ...body, groups: body.groups?.map(toGroupBody) };
}

/** Another device has changed a community's bot since the settings were fetched. */
const BOT_CONFLICT = 409;

/** Resolves with the saved record, or with the error when the outcome is unknown or a retry can help. */
async function post(
  session: AccountSession,
  body: SettingsBody,
): Promise<{ saved?: Settings; failure?: unknown }> {
  try {
    const { data } = await api.post('/settings', body, { _accountSession: session });
    return { saved: takeNewest(validateReply(data, readSettingsRecord), session) };
  } catch (failure) {
    if (!isOutcomeUnknown(failure) && clientErrorStatus(failure) !== BOT_CONFLICT) throw failure;
    return { failure };
  }
}

/** What the user has pasted from elsewhere. A login at VK comes from VK itself. */
const readKeys = (record: SettingsBody): string[] =>
  [
    record.ai_api_key_groq,
    record.ai_api_key_proxyapi,
    record.ai_api_key_openrouter,
    record.tg_bot_token,
    record.tg_api_hash,
    record.narodmon_api_key,
    record.ord_api_token,
    ...(record.groups ?? []).map((group) => group.community_token),
  ].flatMap((key) => key || []);

/** Times out soon, because the save itself is done and this only checks it. */
function fetchWithTimeout(session: AccountSession): Promise<Settings> {
  const timeout = new AbortController();
  const timer = setTimeout(() => timeout.abort(), 3000);
  return fetchSettings(session, timeout.signal).finally(() => clearTimeout(timer));
}

/** Whether a save changes the AI provider or its key, so that the loaded models and balance are outdated. */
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

const RECHECK_DELAY_MS = 1500;

/**
 * Checks a save once more after 1.5 seconds, and retries it if another device on a slow connection has
 * overwritten it with the older record. Not after the app was suspended: by then somebody may have changed the
 * settings back on purpose.
 */
function recheckLater(
  session: AccountSession,
  saveNumber: number,
  isOverwrittenIn: (now: Settings) => boolean,
  change: SettingsChange,
) {
  const savedAt = Date.now();
  const isDue = () =>
    saveNumber === lastSaveNumber &&
    isAccountSessionCurrent(session) &&
    Date.now() - savedAt < 4 * RECHECK_DELAY_MS;
  setTimeout(async () => {
    try {
      if (!isDue() || !isOverwrittenIn(await fetchSettings(session)) || !isDue()) return;
    } catch (error) {
      console.warn('Settings: recheck failed:', (error as Error).message);
      return;
    }
    await saveAgain(change);
  }, RECHECK_DELAY_MS);
}

/** By now the forms hold what the other device has brought back, so the toast itself offers to save the change. */
async function saveAgain(change: SettingsChange): Promise<void> {
  await changeSettings(change, { isRetry: true }).catch((error) => {
    if (isCancel(error)) return;
    const text = getFailureText(error, 'Другое устройство вернуло прежние настройки');
    toast.error(text, { label: 'Сохранить мои', onPress: () => void saveAgain(change) });
  });
}
