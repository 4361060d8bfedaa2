import { isCancel } from 'axios';
import type { GarageItem, ScheduleRequest } from '@/records/garage';
import type { GarageApi } from '../GarageApi';
import { isPublishOutcomeUnknown } from './publishPost';
import { readWhenInDoubt } from './readWhenInDoubt';

const UNKNOWN_TEXT =
  'Не удалось узнать, созданы ли публикации. Проверьте Гараж, прежде чем создавать ещё раз.';

type Api = Pick<GarageApi, 'schedule' | 'getFresh'>;
type Known = { edit_rev?: number; schedule_text?: string | null };

/** Makes the dated posts of a series and returns the post that they repeat, as far as it can be read. */
export async function createSeriesOnce(
  api: Api,
  schedule: Omit<ScheduleRequest, 'tz_offset_minutes'>,
  known: Known,
): Promise<GarageItem | undefined> {
  const { garage_item_id: id, schedule_text } = schedule;
  try {
    const body = { ...schedule, tz_offset_minutes: new Date().getTimezoneOffset() };
    const { items, root } = await api.schedule(body, known.edit_rev);
    return (
      root ??
      items.find((item) => item.id === id) ??
      (await api.getFresh(id).catch(() => undefined))
    );
  } catch (error) {
    const post = await readWhenInDoubt(error, api, id);
    const isMade = post?.schedule_text === schedule_text && known.schedule_text !== schedule_text;
    if (isMade) return post;
    throw isPublishOutcomeUnknown(error) && !isCancel(error) ? new Error(UNKNOWN_TEXT) : error;
  }
}
