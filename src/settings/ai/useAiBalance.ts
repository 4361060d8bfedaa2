import { useQuery } from '@tanstack/react-query';
import { api } from '@/core/service/api';
import { arrived } from '@/core/service/arrivals';
import { AiBalanceResponseSchema } from '@/records/settings/ai';

/** What is left at ProxyAPI for the stored key. */
export function useAiBalance(enabled: boolean) {
  return useQuery({
    queryKey: ['ai', 'balance', 'proxyapi'],
    queryFn: async () => arrived((await api.get('/ai/balance')).data, AiBalanceResponseSchema),
    enabled,
    staleTime: 60_000,
    retry: false,
    refetchOnWindowFocus: false,
    meta: { silent: true },
  });
}
