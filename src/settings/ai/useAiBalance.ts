/*
 * Fetches the ProxyAPI balance once enabled, keeps it fresh for a minute and doesn't retry a
 * failure; components that use this query key share one cached result.
 */
import { useQuery } from '@tanstack/react-query';
import { api } from '@/core/api/api';
import { validateReply } from '@/core/api/validateReply';
import { AiBalanceResponseSchema } from '@/records/settings/ai';

/** What is left at ProxyAPI for the stored key. */
export function useAiBalance(enabled: boolean) {
  return useQuery({
    queryKey: ['ai', 'balance', 'proxyapi'],
    queryFn: async () =>
      validateReply((await api.get('/ai/balance')).data, AiBalanceResponseSchema),
    enabled,
    staleTime: 60_000,
    retry: false,
    refetchOnWindowFocus: false,
    meta: { silent: true },
  });
}
