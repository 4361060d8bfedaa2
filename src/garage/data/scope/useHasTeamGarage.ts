import { useQuery } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import { getDeviceItem } from '@/platform/store/deviceStore';
import { useTeamApi } from '@/team/data/useTeamApi';
import { useIsInFront } from '@/ui/layout/BackHandlerScope';
import { garageScopeGroups } from './garageScopeGroups';
import { teamGarageMetadataQuery } from './teamGarageMetadata';
import { getHasTeamsKey } from './useTeamAccess';

/**
 * Whether the account can work in the garage of a team, for pages outside the garage. Until the teams are loaded, it is
 * as it was when the garage was last open; undefined when nobody knows yet.
 */
export function useHasTeamGarage(enabled: boolean): boolean | undefined {
  const client = useTeamApi();
  const { data, isError } = useQuery({
    ...teamGarageMetadataQuery(client),
    enabled,
    subscribed: useIsInFront(),
  });
  const [storageKey] = useState(getHasTeamsKey);
  const [stored, setStored] = useState<string | null>(null);
  useEffect(() => {
    getDeviceItem(storageKey).then(setStored, () => {});
  }, [storageKey]);
  if (data) return garageScopeGroups([], data.communities).length > 0;
  return stored || isError ? stored === 'true' : undefined;
}
