import { useQuery } from '@tanstack/react-query';
import { getCommunityNumber } from '@/core/community/communityIds';
import { restoreCommunityNumbers } from '@/core/community/communityNumbers';
import { useSettings } from '@/core/settings/settings';
import { getCommunityOwnerId } from './community';
import { useAdminVkApi } from './useAdminVkApi';

/**
 * Asks VK once for the number of each community that is stored by its short name: only that tells whether it is the
 * one that a post, a push or a team names by its number.
 */
export function useCommunityNumbers(): void {
  const vk = useAdminVkApi();
  const { data: settings } = useSettings({ snapshot: true });
  const names = (settings?.groups ?? [])
    .map(({ group_id }) => group_id)
    .filter((id) => !getCommunityNumber(id));
  useQuery({
    queryKey: ['vk-unknown-communities', names],
    queryFn: async ({ client }) => {
      await restoreCommunityNumbers();
      const asked = names.map((name) => vk && getCommunityOwnerId(client, vk, name));
      const failed = (await Promise.allSettled(asked)).find(({ status }) => status === 'rejected');
      if (failed) throw (failed as PromiseRejectedResult).reason;
      return true;
    },
    enabled: vk !== undefined && names.length > 0,
    meta: { silent: true },
  });
}
