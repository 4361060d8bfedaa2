import type { Settings } from '@/records/settings/settings';
import { readSettingsRecord } from '@/records/settings/settingsReader';
import {
  deleteAccountSecret,
  readAccountSecret,
  writeAccountSecret,
} from '../session/accountSecrets';
import { type AccountSession, assertAccountSession } from '../session/accountSession';

const base = '@settings_cache';

/** The last settings that the service gave this device. */
export async function readSettingsCopy(session: AccountSession): Promise<Settings | undefined> {
  const text = await readAccountSecret(base, session).catch(() => null);
  assertAccountSession(session);
  return parsed(text);
}

/** Keeps the settings for a start without connection; a refused write leaves the older copy. */
export async function writeSettingsCopy(record: Settings, session: AccountSession): Promise<void> {
  try {
    const text = await readAccountSecret(base, session);
    const next = JSON.stringify(withKnownAddress(record, parsed(text)));
    if (next !== text) await writeAccountSecret(base, session, next);
  } catch (error) {
    console.warn('Settings copy not written:', (error as Error).message);
  }
}

export function deleteSettingsCopy(session: AccountSession): Promise<void> {
  return deleteAccountSecret(base, session);
}

function parsed(text: string | null): Settings | undefined {
  try {
    return text ? readSettingsRecord(JSON.parse(text)) : undefined;
  } catch {
    return undefined;
  }
}

const isAddress = (host: string | undefined) => Boolean(host) && host !== 'localhost';

/** A record without a service address of its own keeps the one that the copy knows. */
function withKnownAddress(record: Settings, copy: Settings | undefined): Settings {
  if (isAddress(record.backend_host) || !isAddress(copy?.backend_host)) return record;
  const { backend_host, backend_port = record.backend_port } = copy as Settings;
  return { ...record, backend_host, backend_port };
}
