import { useQueryClient } from '@tanstack/react-query';
import { garageConflict } from '@/core/errorTexts';
import { showAlert } from '@/platform/alert';
import { utcNow } from '@/records/base';
import type { GarageItem } from '@/records/garage';
import { toast } from '@/ui/toast';
import { failGaragePublication } from './failGarageAction';
import {
  changeGarageListAhead,
  type GarageAction,
  type GarageOptimisticContext,
  garageActionId,
  garageActionRevision,
  garageMutationRevision,
} from './garageMutation';
import { publishOnce } from './publishOnce';
import { WALL_POSTS_PREFIX } from './publishPost';
import { useGarageMutation } from './useGarageMutation';

function tellOutcome({ status, fail_reason, sent_to, publish_warning }: GarageItem) {
  if (status === 'failed') {
    toast.error(fail_reason || 'Не удалось отправить пост');
    return;
  }
  if (sent_to?.length) toast.success(`Пост размещён в: ${sent_to.join(', ')}`);
  if (publish_warning) showAlert('Пост вышел, но есть замечание', publish_warning);
}

export function useSendGarageNow() {
  const client = useQueryClient();
  return useGarageMutation<GarageItem, GarageAction, GarageOptimisticContext>({
    mutationFn: async (action, context) => {
      const id = garageActionId(action);
      const revision = garageMutationRevision(context, id, garageActionRevision(action));
      return publishOnce(id, () => context.api.sendNow(id, revision));
    },
    onMutate: async (action, context) => {
      const id = garageActionId(action);
      garageMutationRevision(context, id, garageActionRevision(action));
      const now = utcNow();
      return changeGarageListAhead(client, context, (item) =>
        item.id === id ? { ...item, status: 'sent', scheduled_at: now, updated_at: now } : item,
      );
    },
    onSuccess: tellOutcome,
    onError: (error, action, ahead, context) =>
      failGaragePublication(client, { error, id: garageActionId(action), ahead, context }),
    onSettled: (_reply, error, _action, ahead, context) => {
      if (garageConflict(error) && !ahead?.reloadOwed) return;
      void client.invalidateQueries({ queryKey: WALL_POSTS_PREFIX });
      void client.invalidateQueries({ queryKey: context.key });
    },
  });
}
