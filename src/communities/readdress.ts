import { type QueryClient, useQueryClient } from '@tanstack/react-query';
import { useEffect, useEffectEvent, useRef } from 'react';
import { api } from '@/core/api/api';
import { validateReply } from '@/core/api/validateReply';
import { communityNumbers, findCommunity } from '@/core/community/communityIds';
import { useSettings } from '@/core/settings/settings';
import { createGarageApi } from '@/garage/data/api/createGarageApi';
import { findInGarage } from '@/garage/data/findInGarage';
import { garageKey, PERSONAL_SCOPE } from '@/garage/data/scope/garageScope';
import { loadParsers, parsersKey, readParser } from '@/parsers/data/parserRecords';

type Groups = readonly { group_id: string }[];

/**
 * Gives waiting posts and parsers the ids under which their communities are stored now. The service compares them
 * letter by letter, and would publish nothing for the short name of a community that is stored by its number.
 */
export async function readdress(client: QueryClient, groups: Groups): Promise<void> {
  const toStored = (id: string) => findCommunity(groups, id)?.group_id ?? id;
  const garage = createGarageApi();
  const posts: { id: string; target_group: string }[] = [];
  await findInGarage(garage, (items) => {
    for (const { id, status, target_group } of items) {
      if (status === 'sent' || !target_group || toStored(target_group) === target_group) continue;
      posts.push({ id, target_group: toStored(target_group) });
    }
    return undefined;
  });
  for (const { id, target_group } of posts) await garage.patch(id, { target_group });
  if (posts.length > 0) void client.invalidateQueries({ queryKey: garageKey(PERSONAL_SCOPE) });

  for (const { id, default_groups } of await loadParsers()) {
    const stored = default_groups.map(toStored);
    if (stored.join() === default_groups.join()) continue;
    const { data } = await api.patch(`/parsers/${id}`, { default_groups: stored });
    validateReply(data, readParser);
    void client.invalidateQueries({ queryKey: parsersKey });
  }
}

/** Does so once a community was added again in another form, with its posts still there. */
export function useReaddressing(): void {
  const client = useQueryClient();
  const { data: settings } = useSettings({ snapshot: true });
  const ids = settings?.isUnconfirmed
    ? undefined
    : settings?.groups.map(({ group_id }) => group_id);
  const known = useRef<string>(undefined);
  const start = useEffectEvent(() => {
    if (!settings || communityNumbers.size === 0) return;
    readdress(client, settings.groups).catch((error: Error) => {
      console.warn('Posts not given the id of their community:', error.message);
    });
  });
  const list = ids?.join();
  useEffect(() => {
    if (list === undefined) return;
    const before = known.current;
    known.current = list;
    if (before !== undefined && before !== list) start();
  }, [list]);
}
