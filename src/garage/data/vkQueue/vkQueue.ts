import { queryOptions, useQuery } from '@tanstack/react-query';
import { api } from '@/core/api/api';
import { validateListReply } from '@/core/api/validateReply';
import { LIST_FRESH_MS } from '@/core/cache/listFreshness';
import { useOptimisticData } from '@/core/cache/optimisticWrite';
import { readQueuedPost } from '../api/replyReaders';
import { useGarageApi } from '../api/useGarageApi';
import { useGarageScope } from '../scope/GarageScopeContext';
import { PERSONAL_SCOPE, scopeKey } from '../scope/garageScope';

export const VK_SUGGESTED_KEY = ['vk-suggested'] as const;
export const VK_POSTPONED_KEY = ['vk-postponed', scopeKey(PERSONAL_SCOPE)] as const;

export const fetchSuggested = async () =>
  validateListReply((await api.get('/vk/suggested')).data, readQueuedPost);

export const suggestedQuery = queryOptions({
  queryKey: VK_SUGGESTED_KEY,
  queryFn: fetchSuggested,
  staleTime: LIST_FRESH_MS,
  retry: 1,
  meta: { silent: true },
});

/** Posts that visitors suggested to the user's communities. */
export function useVkSuggested(enabled = true) {
  const query = useQuery({ ...suggestedQuery, enabled });
  return { ...query, data: useOptimisticData(VK_SUGGESTED_KEY, query.data) };
}

/** Posts scheduled at VK itself, in the garage that the screen shows. */
export function useVkPostponed(enabled = true) {
  const garage = useGarageApi();
  const queryKey = ['vk-postponed', scopeKey(useGarageScope())];
  const query = useQuery({
    queryKey,
    queryFn: () => garage.postponed(),
    enabled,
    refetchOnWindowFocus: false,
    staleTime: LIST_FRESH_MS,
    retry: 1,
    meta: { silent: true },
  });
  return { ...query, queryKey, data: useOptimisticData(queryKey, query.data) };
}
