import { useQuery } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import { useRefetchOnReturn } from '@/core/cache/listFreshness';
import { accountStorageKey } from '@/core/session/accountSession';
import { getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';
import { isExpired } from '@/team/data/isExpired';
import { useTeamInvitations } from '@/team/data/teamQueries';
import { useTeamApi } from '@/team/data/useTeamApi';
import { usePolling } from '@/ui/usePolling';
import { garageScopeGroups } from './garageScopeGroups';
import { teamGarageMetadataQuery } from './teamGarageMetadata';

/** On the device stands under it whether the account could work in the garage of a team. */
export const getHasTeamsKey = () => accountStorageKey('@garage_has_teams');

/** The teams that the account belongs to, checked again whenever the user comes back to the garage. */
export function useTeamAccess(isTabActive: boolean) {
  const client = useTeamApi();
  const query = teamGarageMetadataQuery(client);
  const { refetchInterval, subscribed: isInFront } = usePolling('teamGarages');
  const { data, isError, refetch } = useQuery({
    ...query,
    refetchOnWindowFocus: false,
    // A first load that failed is repeated soon.
    refetchInterval: ({ state }) =>
      isInFront &&
      (state.data ? refetchInterval : Math.min(refetchInterval, 500 * 2 ** state.errorUpdateCount)),
  });
  useRefetchOnReturn(query.queryKey, isTabActive);

  const { data: invitations } = useTeamInvitations(
    client,
    'teamInvitations',
    data?.enabled === true,
  );
  const invitation = invitations?.find((each) => each.state === 'pending' && !isExpired(each));

  const [storageKey] = useState(getHasTeamsKey);
  const hasTeams = data && garageScopeGroups([], data.communities).length > 0;
  useEffect(() => {
    if (hasTeams !== undefined) setDeviceItem(storageKey, String(hasTeams)).catch(() => {});
  }, [storageKey, hasTeams]);

  return {
    metadata: data,
    isError,
    /** The name of a team whose invitation waits for an answer. */
    invitedTo: invitation?.workspace_name,
    /** Resolves with the communities of teams as they are now; undefined when nobody can tell. */
    async check() {
      const { data: now, isSuccess } = await refetch();
      return isSuccess ? garageScopeGroups([], now.communities) : undefined;
    },
    /** While the teams are unknown: whether there were any when they were checked last. */
    hadTeams: async () => (await getDeviceItem(storageKey).catch(() => null)) === 'true',
  };
}

export type TeamAccess = ReturnType<typeof useTeamAccess>;
