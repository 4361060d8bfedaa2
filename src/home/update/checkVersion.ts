import axios from 'axios';
import { resolveBaseUrl } from '@/core/api/serviceAddress';
import { buildSettings } from '@/platform/build/buildSettings';
import { readUpdate, type UpdateCheck } from './readUpdate';

/** The store updates the app, which then may not do so itself. */
export const isStoreBuild = (): boolean => buildSettings.channel === 'store';

export const installedVersion = buildSettings.appVersion || '0.0.0';

/** Asks the service for the newest version. It needs no sign-in, and nothing of the account goes along. */
export async function checkVersion(): Promise<UpdateCheck> {
  const root = await resolveBaseUrl();
  const isStore = isStoreBuild();
  const { data } = await axios.get(`${root}/app/version`, {
    params: { current: installedVersion, channel: isStore ? 'store' : undefined },
    timeout: 30_000,
  });
  return readUpdate(data, { installed: installedVersion, isStore, root });
}
