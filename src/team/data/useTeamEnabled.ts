import { useQuery, useQueryClient } from '@tanstack/react-query';
import { api } from '@/core/api/api';
import { useAccountSession } from '@/core/session/useAccountSession';
import type { TeamState } from '@/records/team';
import { useIsInFront } from '@/ui/layout/BackHandlerScope';
import { teamHttpStatus } from './teamErrors';
import { TEAM_QUERY_KEY } from './teamKeys';
import { teamStateKey } from './teamQueries';

/** Whether the service offers teams to this account. */
export function useTeamEnabled(enabled = true): boolean {
  const cache = useQueryClient();
  const { id } = useAccountSession();
  const { data } = useQuery({
    queryKey: [TEAM_QUERY_KEY, 'enabled'],
    queryFn: async () => {
      try {
        return (await api.get('/team/state')).data?.enabled === true;
      } catch (error) {
        if (teamHttpStatus(error) === 404) return false;
        throw error;
      }
    },
    // The home tab has usually asked already. A row that appears later would push the others under the finger.
    placeholderData: () => cache.getQueryData<TeamState>(teamStateKey(id))?.enabled,
    enabled,
    staleTime: 300_000,
    retry: false,
    // After a failure the next visit asks again.
    subscribed: useIsInFront(),
  });
  return enabled && data === true;
}
