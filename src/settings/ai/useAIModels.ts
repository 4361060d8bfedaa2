/*
 * Fetches the models of one provider and checks the reply's shape before it is cached. The
 * provider is part of the query key, so switching back within five minutes shows the earlier list
 * without a request.
 */
import { useQuery } from '@tanstack/react-query';
import { api } from '@/core/api/api';
import { validateReply } from '@/core/api/validateReply';
import { anyRecord, listReader, recordReader } from '@/records/recordReader';

export type AiModelsResponse = {
  /** Left out by some providers; only false means a failure. */
  ok?: boolean;
  /** The provider that the service answered for. */
  provider?: string;
  models: { id: string; name: string; description: string; is_free: boolean }[];
  error?: string;
  code?: 'missing_key' | 'invalid_key' | 'access_denied';
};

/**
 * An empty models array passes, and so does a reply with only a code or an error, whose text
 * AiModelList shows.
 */
const readModels = recordReader<AiModelsResponse>(
  ({ models, code, error }) => Array.isArray(models) || code || error,
  { models: listReader(anyRecord<AiModelsResponse['models'][number]>) },
);

const FIVE_MINUTES = 300_000;

export function useAIModels(provider: string, enabled = true) {
  return useQuery({
    queryKey: ['ai', 'models', provider],
    queryFn: async () =>
      validateReply((await api.get('/ai/models', { params: { provider } })).data, readModels),
    enabled,
    staleTime: FIVE_MINUTES,
    retry: 1,
    meta: { silent: true },
  });
}
