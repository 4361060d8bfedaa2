import { type QueryClient, useQuery } from '@tanstack/react-query';
import { VkApiError } from '@/core/api/VkApiError';
import { useActiveGroup } from '@/core/community/activeGroup';
import { findCommunity } from '@/core/community/communityIds';
import { inboxNumber, openInbox } from './inbox';

/**
 * The id that a community has in the settings, under which its drafts and preferences are stored. Notifications
 * contain its numeric id, but the settings may have its short name, for which VK is asked: undefined until
 * then.
 */
export function useStoredGroupId(asked: string | undefined): string | undefined {
  const { groups } = useActiveGroup();
  const known = asked && findCommunity(groups, asked)?.group_id;
  const named = groups.map(({ group_id }) => group_id).filter((id) => !/^\d+$/.test(id));
  const { data } = useQuery({
    queryKey: ['vk-stored-group', asked, named],
    queryFn: ({ client }) => findStored(client, named, asked ?? ''),
    enabled: Boolean(asked && !known && named.length > 0),
    staleTime: Number.POSITIVE_INFINITY,
    // Repeated until it succeeds, because the screen is empty without the id.
    refetchInterval: ({ state }) => (state.data ? false : 5000),
  });
  if (known || !asked) return known || undefined;
  return named.length === 0 ? asked : data;
}

async function findStored(client: QueryClient, named: string[], asked: string): Promise<string> {
  for (const id of named) {
    const number = await inboxNumber(client, openInbox(id)).catch((error) => {
      // Without the community's key there are no notifications of it either.
      if (error instanceof VkApiError) return undefined;
      throw error;
    });
    if (String(number) === asked) return id;
  }
  return asked;
}
