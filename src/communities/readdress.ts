import { type QueryClient, useQuery } from '@tanstack/react-query';
import { api } from '@/core/api/api';
import { validateReply } from '@/core/api/validateReply';
import { wasRefused } from '@/core/api/writeOutcome';
import { communityNumbers, findCommunity, toCommunityKey } from '@/core/community/communityIds';
import { restoreCommunityNumbers } from '@/core/community/communityNumbers';
import { garageConflict } from '@/core/errors/revisionConflict';
import { isDeepEqual } from '@/core/isDeepEqual';
import { accountStorageKey } from '@/core/session/accountSession';
import { changeSettings } from '@/core/settings/saveSettings';
import { getLatestSettings, isFromService, useSettings } from '@/core/settings/settings';
import { createGarageApi } from '@/garage/data/api/createGarageApi';
import type { GarageApi } from '@/garage/data/api/GarageApi';
import { findInGarage } from '@/garage/data/findInGarage';
import { garageKey, PERSONAL_SCOPE } from '@/garage/data/scope/garageScope';
import { loadParsers, parsersKey, readParser } from '@/parsers/data/parserRecords';
import { getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';
import type { GarageItem } from '@/records/posts/garage';
import type { Settings } from '@/records/settings/settings';

type Groups = readonly { group_id: string }[];

/**
 * Gives waiting posts, parsers and choices of the settings the ids under which their communities are stored now. The
 * service compares them letter by letter, and would publish nothing for the short name of a community that is stored by
 * its number.
 */
export async function readdress(client: QueryClient, groups: Groups): Promise<void> {
  const toStored = (id: string) => findCommunity(groups, id)?.group_id ?? id;
  const garage = createGarageApi();
  const posts: GarageItem[] = [];
  await findInGarage(garage, (items) => {
    const isOld = ({ status, target_group }: GarageItem) =>
      status !== 'sent' && target_group && toStored(target_group) !== target_group;
    posts.push(...items.filter(isOld));
    return undefined;
  });
  for (const post of posts) {
    await readdressPost(garage, post, toStored(post.target_group ?? '')).catch(ignoreRefusal);
  }
  if (posts.length > 0) void client.invalidateQueries({ queryKey: garageKey(PERSONAL_SCOPE) });

  for (const { id, default_groups } of await loadParsers()) {
    const stored = [...new Set(default_groups.map(toStored))];
    if (stored.join() === default_groups.join()) continue;
    await api
      .patch(`/parsers/${id}`, { default_groups: stored })
      .then(({ data }) => validateReply(data, readParser))
      .catch(ignoreRefusal);
    void client.invalidateQueries({ queryKey: parsersKey });
  }

  const readdressSettings = ({ comments_group_id, tg_forward_groups }: Settings) => ({
    comments_group_id: comments_group_id && toStored(comments_group_id),
    tg_forward_groups: [...new Set(tg_forward_groups.map(toStored))],
  });
  const settings = await getLatestSettings(client);
  if (!isDeepEqual({ ...settings, ...readdressSettings(settings) }, settings)) {
    await changeSettings(readdressSettings);
  }
}

/** Deleted meanwhile, for example: the others need their id all the same. */
function ignoreRefusal(error: unknown) {
  if (!wasRefused(error)) throw error;
}

/** Not if another device has given the post to another community since. */
async function readdressPost(
  garage: GarageApi,
  { id, edit_rev, target_group }: GarageItem,
  stored: string,
): Promise<void> {
  try {
    await garage.patch(id, { target_group: stored }, edit_rev);
  } catch (error) {
    if (!garageConflict(error)) throw error;
    const now = await garage.getFresh(id);
    if (now.target_group === target_group && now.edit_rev !== edit_rev)
      await readdressPost(garage, now, stored);
  }
}

/**
 * Does so once a community was added again in another form, with its posts still there: until the service answers, and
 * after the next start if the app was killed.
 */
export function useReaddressing(): void {
  const settings = useSettings({ snapshot: true });
  // The phone's copy can be older than the move.
  const groups = isFromService(settings) ? settings.data?.groups : undefined;
  const describe = () => groups?.map(({ group_id }) => [group_id, toCommunityKey(group_id)]).join();
  useQuery({
    queryKey: ['readdressed', describe()],
    queryFn: async ({ client }) => {
      await restoreCommunityNumbers();
      const key = accountStorageKey('@readdressed');
      const list = describe() ?? '';
      if (communityNumbers.size === 0 || (await getDeviceItem(key)) === list) return true;
      await readdress(client, groups ?? []);
      await setDeviceItem(key, list);
      return true;
    },
    enabled: groups !== undefined,
    staleTime: 0,
    meta: { silent: true },
  });
}
