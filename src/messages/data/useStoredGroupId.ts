import { type QueryClient, useQuery } from '@tanstack/react-query';
import { useActiveGroup } from '@/core/community/activeGroup';
import { findCommunity } from '@/core/community/communityIds';
import { inboxNumber, openInbox } from './inbox';

/**
 * The id under which the settings hold a community, where drafts and preferences belong. Notifications name
 * it by its number, the settings perhaps by its address, which VK has to be asked about: undefined until then.
 */
export function useStoredGroupId(asked: string | undefined): string | undefined {
  const { groups } = useActiveGroup();
  const known = asked && findCommunity(groups, asked)?.group_id;
  const named = groups.map(({ group_id }) => group_id).filter((id) => !/^\d+$/.test(id));
  const { data, isError } = useQuery({
    queryKey: ['vk-stored-group', asked, named],
    queryFn: ({ client }) => findStored(client, named, asked ?? ''),
    enabled: Boolean(asked && !known && named.length > 0),
    staleTime: Number.POSITIVE_INFINITY,
  });
  if (known || !asked) return known || undefined;
  return named.length === 0 || isError ? asked : data;
}

async function findStored(client: QueryClient, named: string[], asked: string): Promise<string> {
  for (const id of named) {
    if (String(await inboxNumber(client, openInbox(id))) === asked) return id;
  }
  return asked;
}
