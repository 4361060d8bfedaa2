import { isCancel } from 'axios';
import { deleteCopiedKeys } from '@/platform/clipboard';
import type { Settings } from '@/records/settings/settings';
import { readSettingsRecord } from '@/records/settings/settingsReader';
import { api } from '../api/api';
import { validateReply } from '../api/validateReply';
import { askUntilAnswered, clientErrorStatus, isOutcomeUnknown } from '../api/writeOutcome';
import { type AccountSession, assertAccountSession } from '../session/accountSession';
import { fetchSettings, takeNewest } from './settings';
import {
  buildSettingsPayload,
  formFromServer,
  type SettingsBody,
  toGroupBody,
} from './settingsForm';
import { wasOverwritten } from './wasOverwritten';

/**
 * Returns the fields to change. It is called again with newer settings when a save is retried, so it must be
 * pure.
 */
export type SettingsChange = (stored: Settings) => SettingsBody;

/**
 * Sends a change with the rest of the newest settings, and fetches them again: a save whose reply was lost, or that
 * another device has overwritten, is repeated.
 */
export async function sendSettings(session: AccountSession, change: SettingsChange) {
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
