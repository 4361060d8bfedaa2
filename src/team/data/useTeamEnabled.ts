import { useQuery } from '@tanstack/react-query';
import { api } from '@/core/api/api';
import { useIsInFront } from '@/ui/layout/BackHandlerScope';
import { teamHttpStatus } from './teamErrors';
import { TEAM_QUERY_KEY } from './teamKeys';

/** Whether the service offers teams to this account. */
export function useTeamEnabled(enabled = true): boolean {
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
    enabled,
    staleTime: 300_000,
    retry: false,
    // After a failure the next visit asks again.
    subscribed: useIsInFront(),
  });
  return enabled && data === true;
}
