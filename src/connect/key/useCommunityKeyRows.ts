import { skipToken, useQuery, useQueryClient } from '@tanstack/react-query';
import { useEditorGroups } from '@/connect/communities/useEditorGroups';
import { normalizeGroupId } from '@/core/community/communityIds';
import { useSettings } from '@/core/settings/settings';
import { getCommunityOwnerId } from '@/vk/community';
import { useAdminVkApi } from '@/vk/useAdminVkApi';

/** A community as the key step lists it. */
export type CommunityKeyRow = {
  /** As `normalizeGroupId` gives it. */
  id: string;
  /** VK's number, by which shared keys name their community; missing if VK couldn't tell it. */
  number?: string;
  name: string;
  hasKey: boolean;
  skipped: boolean;
  /** What the connected VK page is in this community. */
  role: 'admin' | 'editor' | 'unknown';
};

const ADMIN_LEVEL = 3;

/**
 * The account's communities and the state of their keys; no `rows` while they are loading. VK's numbers are only waited
 * for if one of them could be the `wanted` id.
 */
export function useCommunityKeyRows(wanted: string | undefined) {
  const { data: settings } = useSettings();
  const { data: editable } = useEditorGroups(Boolean(settings?.vk_token));
  const ids = settings?.groups.map(({ group_id }) => normalizeGroupId(group_id)) ?? [];
  const { numbers, ...lookup } = useVkNumbers(ids.filter((id) => !/^\d+$/.test(id)));
  const isWaiting = lookup.isLoading && wanted && !ids.includes(wanted);

  function roleIn(number: string | undefined): CommunityKeyRow['role'] {
    const level = editable?.find((group) => String(group.id) === number)?.admin_level;
    if (!level) return 'unknown';
    return level >= ADMIN_LEVEL ? 'admin' : 'editor';
  }
  const rows = settings?.groups.map((group): CommunityKeyRow => {
    const id = normalizeGroupId(group.group_id);
    const number = /^\d+$/.test(id) ? id : numbers?.[id];
    return {
      id,
      number,
      name: group.display_name,
      hasKey: Boolean(group.community_token),
      skipped: group.community_token_skipped,
      role: roleIn(number),
    };
  });
  return { rows: isWaiting ? undefined : rows, lookup };
}

/** The numbers of communities that are stored by their short names. */
function useVkNumbers(names: string[]) {
  const client = useQueryClient();
  const vk = useAdminVkApi();
  const findNumber = async (name: string) =>
    vk && (await getCommunityOwnerId(client, vk, name).catch(() => undefined))?.slice(1);
  const {
    data: numbers,
    isLoading,
    isFetching,
    refetch,
  } = useQuery({
    queryKey: ['vk-community-numbers', names],
    queryFn:
      vk && names.length > 0
        ? async () =>
            Object.fromEntries(
              await Promise.all(names.map(async (name) => [name, await findNumber(name)] as const)),
            )
        : skipToken,
    // Asks only for the numbers that VK couldn't tell before.
    staleTime: 0,
  });
  return { numbers, isLoading, isFetching, retry: vk && (() => void refetch()) };
}
