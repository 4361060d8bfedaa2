import { isCancel } from 'axios';
import { garageConflict } from '@/core/errorTexts';
import type { GarageItem, ScheduleRequest } from '@/records/garage';
import type { GarageApi } from './GarageApi';
import { isPublishOutcomeUnknown } from './publishPost';

const UNKNOWN_TEXT =
  'Не удалось узнать, созданы ли публикации. Проверьте Гараж, прежде чем создавать ещё раз.';

type Api = Pick<GarageApi, 'schedule' | 'getFresh'>;
type Known = { edit_rev?: number; schedule_text?: string | null };

/**
 * Makes the dated posts of a series and returns the post that they repeat, as far as it can be read. A reply can be
 * lost, and the phone can send a request twice: the post itself then tells whether its series is there.
 */
export async function createSeriesOnce(
  api: Api,
  schedule: Omit<ScheduleRequest, 'tz_offset_minutes'>,
  known: Known,
): Promise<GarageItem | undefined> {
  const { garage_item_id: id, schedule_text } = schedule;
  const readPost = () => api.getFresh(id).catch(() => undefined);
  try {
    const body = { ...schedule, tz_offset_minutes: new Date().getTimezoneOffset() };
    const { items, root } = await api.schedule(body, known.edit_rev);
    return root ?? items.find((item) => item.id === id) ?? (await readPost());
  } catch (error) {
    const isUnknown = isPublishOutcomeUnknown(error);
    if (isCancel(error) || !(isUnknown || garageConflict(error))) throw error;
    const post = known.schedule_text === schedule_text ? undefined : await readPost();
    if (post?.schedule_text === schedule_text) return post;
    throw isUnknown ? new Error(UNKNOWN_TEXT) : error;
  }
}
