import { logFailure } from '@/core/errors/localLog';
import { getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';
import type { Settings } from '@/records/settings/settings';
import { getSessionCache } from '../cache/sessionCache';
import { accountStorageKey, subscribeAccountSession } from '../session/accountSession';
import { SETTINGS_KEY } from '../settings/storedSettings';
import { communityNumbers, toName } from './communityIds';

const getKey = () => accountStorageKey('@community_numbers');

subscribeAccountSession(() => communityNumbers.clear());

/** Makes the numbers known that VK has told an earlier run of the app. */
export async function restoreCommunityNumbers(): Promise<void> {
  try {
    const stored = JSON.parse((await getDeviceItem(getKey())) ?? '[]') as [string, string][];
    for (const [name, number] of stored) communityNumbers.set(name, number);
  } catch (error) {
    logFailure('Numbers of communities not restored:', error);
  }
}

/** From now on the community is the same whether its short name or its number is meant, on all screens. */
export function rememberCommunityNumber(shortName: string, number: string): void {
  const name = toName(shortName);
  if (name === number || communityNumbers.get(name) === number) return;
  communityNumbers.set(name, number);
  setDeviceItem(getKey(), JSON.stringify([...communityNumbers])).catch((error: Error) => {
    logFailure('Number of a community not kept on the device:', error);
  });
  // What the screens have found in the list of communities they find anew in a new list.
  const query = getSessionCache().queryClient.getQueryCache().find<Settings>({
    queryKey: SETTINGS_KEY,
  });
  const settings = query?.state.data;
  if (settings) query.setState({ data: { ...settings, groups: [...settings.groups] } });
}
