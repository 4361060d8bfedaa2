import { isCancel } from 'axios';
import { logFailure } from '@/core/errors/localLog';
import type { Settings } from '@/records/settings/settings';
import { isOutcomeUnknown, verifyWrite } from '../api/writeOutcome';
import { getSessionCache } from '../cache/sessionCache';
import { getFailureText } from '../errors/tellError';
import {
  type AccountSession,
  assertAccountSession,
  captureAccountSession,
  isAccountSessionCurrent,
} from '../session/accountSession';
import { toast } from '../toast';
import { type SettingsChange, sendSettings } from './sendSettings';
import { endPendingSave, fetchSettings, showSettings } from './settings';
import { buildSettingsPayload, formFromServer, type SettingsForm } from './settingsForm';
import { getLastSaveNumber, runInSettingsQueue } from './settingsQueue';
import { SETTINGS_KEY } from './storedSettings';
import { wasOverwritten } from './wasOverwritten';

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
  const saving = runInSettingsQueue(() => sendSettings(session, change));
  const saveNumber = getLastSaveNumber();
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

/** Checks once more whether a login is still in the settings, and saves it again if a late save has removed it. */
export function keepLogin(before: Settings, saved: Settings): void {
  const body = { vk_token: saved.vk_token };
  const isOverwrittenIn = (later: Settings) => wasOverwritten(body, before, saved, later);
  recheckLater(captureAccountSession(), getLastSaveNumber(), isOverwrittenIn, () => body);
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
    saveNumber === getLastSaveNumber() &&
    isAccountSessionCurrent(session) &&
    Date.now() - savedAt < 4 * RECHECK_DELAY_MS;
  setTimeout(async () => {
    try {
      if (!isDue() || !isOverwrittenIn(await fetchSettings(session)) || !isDue()) return;
    } catch (error) {
      logFailure('Settings: recheck failed:', error);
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
