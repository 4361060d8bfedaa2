import { logFailure } from '@/core/errors/localLog';
import type { Settings } from '@/records/settings/settings';
import { readSettingsRecord } from '@/records/settings/settingsReader';
import {
  deleteAccountSecret,
  readAccountSecret,
  writeAccountSecret,
} from '../session/accountSecrets';
import { type AccountSession, assertAccountSession } from '../session/accountSession';

/** The settings in the cache. */
export const SETTINGS_KEY = ['settings'] as const;

const base = '@settings_cache';

/** The settings as last fetched on this device, for a start without a connection. */
export async function readStoredSettings(session: AccountSession): Promise<Settings | undefined> {
  const text = await readAccountSecret(base, session).catch(() => null);
  assertAccountSession(session);
  return parseStored(text);
}

/** Stores the settings on the device; after a failed write the older ones stay. */
export async function writeStoredSettings(
  record: Settings,
  session: AccountSession,
): Promise<void> {
  try {
    const text = await readAccountSecret(base, session);
    const next = JSON.stringify(withKnownAddress(record, parseStored(text)));
    if (next !== text) await writeAccountSecret(base, session, next);
  } catch (error) {
    logFailure('Settings not stored:', error);
  }
}

export function deleteStoredSettings(session: AccountSession): Promise<void> {
  return deleteAccountSecret(base, session);
}

function parseStored(text: string | null): Settings | undefined {
  try {
    return text ? readSettingsRecord(JSON.parse(text)) : undefined;
  } catch {
    return undefined;
  }
}

const isAddress = (host: string | undefined) => Boolean(host) && host !== 'localhost';

/** Keeps the stored address of the user's own backend when the fetched settings have none. */
function withKnownAddress(record: Settings, stored: Settings | undefined): Settings {
  if (isAddress(record.backend_host) || !isAddress(stored?.backend_host)) return record;
  const { backend_host, backend_port = record.backend_port } = stored as Settings;
  return { ...record, backend_host, backend_port };
}
