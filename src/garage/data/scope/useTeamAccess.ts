import { useQuery } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import { useRefetchOnReturn } from '@/core/cache/listFreshness';
import { accountStorageKey } from '@/core/session/accountSession';
import { getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';
import { useTeamApi } from '@/team/data/useTeamApi';
import { garageScopeGroups } from './garageScopeGroups';
import { teamGarageMetadataQuery } from './teamGarageMetadata';

/** The teams that the account belongs to, checked again whenever the user comes back to the garage. */
export function useTeamAccess(isTabActive: boolean) {
  const query = teamGarageMetadataQuery(useTeamApi());
  const { data, isError, refetch } = useQuery(query);
  useRefetchOnReturn(query.queryKey, isTabActive);

  const [storageKey] = useState(() => accountStorageKey('@garage_has_teams'));
  const hasTeams = data && garageScopeGroups([], data.communities).length > 0;
  useEffect(() => {
    if (hasTeams !== undefined) setDeviceItem(storageKey, String(hasTeams)).catch(() => {});
  }, [storageKey, hasTeams]);

  return {
    metadata: data,
    isError,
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
