import { garageConflict } from '@/core/errors/revisionConflict';
import { tellError } from '@/core/errors/tellError';
import { toast } from '@/core/toast';
import type { GarageApi } from '@/garage/data/api/GarageApi';
import type { GarageItem } from '@/records/posts/garage';
import { quoteText } from '@/text/quoteText';
import { isDue } from './garagePatch';

export const ALREADY_OUT_TEXT = 'Этот пост уже вышел';

const GOING_OUT_TEXT = 'Время поста пришло: он уже отправляется';

export const ITEM_CHANGED_TEXT = 'Запись изменилась — посмотрите и повторите';

/** Shows why a write of one post failed; `what` names the write. A conflict with somebody else is no error. */
export async function tellWriteError(
  error: Error,
  api: Pick<GarageApi, 'getFresh'>,
  id: string,
  what?: string,
): Promise<void> {
  return garageConflict(error) ? tellItemChanged(api, id) : tellError(error, what);
}

/** What has failed, such as "Не удалён пост «Афиша»". */
export const nameFailure = (failed: string, id: string, items: readonly GarageItem[] = []) =>
  `${failed} пост ${quoteText(items.find((item) => item.id === id)?.post_text)}`.trim();

/** For a write that isn't done, because the post isn't any more as the user saw it. */
export async function tellItemChanged(api: Pick<GarageApi, 'getFresh'>, id: string): Promise<void> {
  const stored = await api.getFresh(id).catch(() => undefined);
  if (stored?.status === 'sent') toast.info(ALREADY_OUT_TEXT);
  else toast.info(stored && isDue(stored) ? GOING_OUT_TEXT : ITEM_CHANGED_TEXT);
}
