import { skipToken, useQuery, useQueryClient } from '@tanstack/react-query';
import { clientErrorStatus, verifyWrite } from '@/core/api/writeOutcome';
import { tellError } from '@/core/errors/tellError';
import { toast } from '@/core/toast';
import { useIsInFront } from '@/ui/layout/BackHandlerScope';
import { useGarageApi } from './api/useGarageApi';
import { useGarageScope } from './scope/GarageScopeContext';
import { type GarageScope, scopeKey } from './scope/garageScope';
import { useGarageMutation } from './writes/useGarageMutation';

export const storiesKey = (scope: GarageScope) => ['stories', scopeKey(scope)] as const;

/** A community's stories of the last days, expired ones included. */
export function useStoriesList(groupId: string | null, days: number, enabled = true) {
  const scope = useGarageScope();
  const api = useGarageApi();
  return useQuery({
    queryKey: [...storiesKey(scope), groupId, days],
    queryFn: () => api.stories(groupId, days),
    staleTime: 60_000,
    subscribed: useIsInFront(),
    enabled,
  });
}

/** Who has seen a story, which VK tells while it runs; a team's garage doesn't show them. */
export function useStoryViewers(storyId: string | null) {
  const scope = useGarageScope();
  const api = useGarageApi();
  return useQuery({
    queryKey: [...storiesKey(scope), 'viewers', storyId],
    queryFn: storyId && scope.kind === 'personal' ? () => api.storyViewers(storyId) : skipToken,
    staleTime: 60_000,
    retry: false,
    meta: { silent: true },
  });
}

type Deletion = { id: string; groupId: string | null };

export function useDeleteStory() {
  const client = useQueryClient();
  return useGarageMutation<unknown, Deletion>({
    mutationFn: async ({ id, groupId }, { api, scope }) => {
      try {
        return await verifyWrite<unknown>(
          api.deleteStory(id),
          async () => {
            const story = (await api.stories(groupId, 2)).find((each) => each.id === id);
            return !story || story.deleted_at ? true : undefined;
          },
          {
            // 404: somebody else has deleted it already.
            isUncertain: (error) => [undefined, 404].includes(clientErrorStatus(error)),
          },
        );
      } finally {
        void client.invalidateQueries({ queryKey: storiesKey(scope) });
      }
    },
    onSuccess: () => toast.success('История удалена'),
    onError: (error) => tellError(error, 'История не удалена'),
  });
}
