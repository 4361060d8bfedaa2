import type { QueryClient } from '@tanstack/react-query';
import { garageConflict } from '@/core/errors/errorTexts';
import { toast } from '@/ui/toast';
import type { GarageListData } from '../garageList';
import { changeItems, itemsOf } from '../garageListChange';
import { type GarageMutationContext, writeGarageList } from './garageMutation';

/**
 * Somebody changed the item first: the user is told and gets the fresh item to look at. False when
 * the error is of another kind.
 */
export async function refreshGarageActionConflict(
  error: unknown,
  id: string,
  { api, key }: Pick<GarageMutationContext, 'api' | 'key'>,
  client: QueryClient,
): Promise<boolean> {
  if (!garageConflict(error)) return false;
  toast.info('Запись изменилась — посмотрите и повторите');
  try {
    if (key[1] === 'personal') {
      await client.refetchQueries({ queryKey: key, exact: true }, { throwOnError: true });
    }
    const fresh = await api.get(id);
    const listed = itemsOf(client.getQueryData<GarageListData>(key));
    if (!fresh || !listed.some((item) => item.id === id)) throw new Error('Not in the list');
    writeGarageList(client, { key }, (list) =>
      changeItems(list, (item) => (item.id === id ? { ...item, ...fresh } : item)),
    );
  } catch (failure) {
    const reason = (failure as Error)?.message;
    console.warn('[garage] conflict refresh failed', id, key, reason);
    await client.invalidateQueries({ queryKey: key });
  }
  return true;
}
