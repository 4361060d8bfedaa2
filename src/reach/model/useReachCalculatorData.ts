import { useQuery } from '@tanstack/react-query';
import { api } from '@/core/api/api';
import { validateReply } from '@/core/api/validateReply';
import { readReachData } from '@/records/reach';
import { useIsInFront } from '@/ui/layout/BackHandlerScope';

/** The coefficients of the forecast, with the figures of a community; null means all communities together. */
export function useReachCalculatorData(groupId: string | null) {
  return useQuery({
    queryKey: ['reach-calculator', groupId ?? '__all__'],
    queryFn: async () => {
      const params = groupId ? { group_id: groupId } : {};
      const { data } = await api.get('/reach-calculator/data', { params });
      return validateReply(data, readReachData);
    },
    staleTime: 600_000,
    subscribed: useIsInFront(),
  });
}
