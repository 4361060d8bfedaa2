import { garageConflict } from '@/core/errors/errorTexts';
import { isOutcomeUnknown, replyOrLook } from '@/core/service/outcome';
import type { GarageApi } from '@/garage/data/api/GarageApi';
import type { GarageItem, ScheduleRequest } from '@/records/posts/garage';

const UNKNOWN_TEXT =
  'Не удалось узнать, созданы ли публикации. Проверьте Гараж, прежде чем создавать ещё раз.';

/** The service may still be making them behind a gateway that gave up waiting. */
const SECOND_LOOK_MS = 2000;

type Api = Pick<GarageApi, 'schedule' | 'getFresh'>;
type Known = { edit_rev?: number; schedule_text?: string | null };

/** Makes the dated posts of a series and returns the post that they repeat, as far as it can be read. */
export async function createSeriesOnce(
  api: Api,
  schedule: Omit<ScheduleRequest, 'tz_offset_minutes'>,
  known: Known,
): Promise<GarageItem | undefined> {
  const { garage_item_id: id, schedule_text } = schedule;

  async function look(error: unknown) {
    // The same dates once more: the post looks alike before and after.
    if (known.schedule_text === schedule_text) throw error;
    const post = await api.getFresh(id);
    return post.schedule_text === schedule_text ? { items: [], root: post } : undefined;
  }
  async function lookTwice(error: unknown) {
    const made = await look(error);
    if (made || garageConflict(error)) return made;
    await new Promise((resolve) => setTimeout(resolve, SECOND_LOOK_MS));
    return look(error);
  }

  const body = { ...schedule, tz_offset_minutes: new Date().getTimezoneOffset() };
  try {
    const { items, root } = await replyOrLook<Awaited<ReturnType<Api['schedule']>>>(
      api.schedule(body, known.edit_rev),
      lookTwice,
      (error) => isOutcomeUnknown(error) || garageConflict(error),
    );
    return (
      root ??
      items.find((item) => item.id === id) ??
      (await api.getFresh(id).catch(() => undefined))
    );
  } catch (error) {
    throw isOutcomeUnknown(error) ? new Error(UNKNOWN_TEXT) : error;
  }
}
