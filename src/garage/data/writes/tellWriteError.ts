import { garageConflict } from '@/core/errors/revisionConflict';
import { tellError } from '@/core/errors/tellError';
import { toast } from '@/core/toast';
import type { GarageApi } from '@/garage/data/api/GarageApi';

export const ALREADY_OUT_TEXT = 'Этот пост уже вышел';

export const ITEM_CHANGED_TEXT = 'Запись изменилась — посмотрите и повторите';

/** Shows why a write of one post failed; `what` names the write. A conflict with somebody else is no error. */
export async function tellWriteError(
  error: Error,
  api: Pick<GarageApi, 'getFresh'>,
  id: string,
  what?: string,
): Promise<void> {
  if (!garageConflict(error)) return tellError(error, what);
  const stored = await api.getFresh(id).catch(() => undefined);
  toast.info(stored?.status === 'sent' ? ALREADY_OUT_TEXT : ITEM_CHANGED_TEXT);
}
