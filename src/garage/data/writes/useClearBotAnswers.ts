import { useQueryClient } from '@tanstack/react-query';
import { verifyWrite } from '@/core/api/writeOutcome';
import { changeItem } from '@/core/cache/listChanges';
import { optimisticWrite } from '@/core/cache/optimisticWrite';
import { tellError } from '@/core/errors/tellError';
import type { GarageItem } from '@/records/posts/garage';
import { useGarageApi } from '../api/useGarageApi';
import { useGarageMutation } from './useGarageMutation';

/** Deletes what a bot has asked about a post. `canClear` is false in a team's garage, whose posts have no answers. */
export function useClearBotAnswers() {
  const client = useQueryClient();
  const { clearBotAnswers } = useGarageApi();
  const mutation = useGarageMutation<void, string>({
    mutationFn: (id, { api, key }) =>
      optimisticWrite(
        client,
        key,
        // The answers stay on screen until they are deleted.
        (list: unknown) => list,
        () =>
          verifyWrite<unknown>(
            api.clearBotAnswers?.(id) ?? Promise.resolve(),
            async () => (await api.getFresh(id)).bot_answers === null || undefined,
          ),
        () => changeItem<GarageItem>(id, { bot_answers: null }),
      ).then(() => {}),
    onError: (error) => tellError(error, 'Ответы не удалены'),
  });
  return { ...mutation, canClear: clearBotAnswers !== undefined };
}
