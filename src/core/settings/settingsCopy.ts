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
  try {
    return text ? readSettingsRecord(JSON.parse(text)) : undefined;
  } catch {
    return undefined;
  }
}

/** Keeps the settings for a start without connection; a refused write leaves the older copy. */
export async function writeSettingsCopy(record: Settings, session: AccountSession): Promise<void> {
  try {
    const text = JSON.stringify(record);
    if (text !== (await readAccountSecret(base, session))) {
      await writeAccountSecret(base, session, text);
    }
  } catch (error) {
    console.warn('Settings copy not written:', (error as Error).message);
  }
}

export function deleteSettingsCopy(session: AccountSession): Promise<void> {
  return deleteAccountSecret(base, session);
}
