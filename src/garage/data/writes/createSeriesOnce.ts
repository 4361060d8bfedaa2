import { isOutcomeUnknown, recheckAfterDelay, verifyWrite } from '@/core/api/outcome';
import { garageConflict } from '@/core/errors/revisionConflict';
import type { GarageApi } from '@/garage/data/api/GarageApi';
import type { GarageItem, ScheduleRequest } from '@/records/posts/garage';

const UNKNOWN_TEXT =
  'Не удалось узнать, созданы ли публикации. Проверьте Гараж, прежде чем создавать ещё раз.';

type Api = Pick<GarageApi, 'schedule' | 'getFresh'>;
type Known = { edit_rev?: number; schedule_text?: string | null };

/**
 * Creates the dated posts of a series, idempotently: after a lost reply it looks whether they are there.
 * Returns the post that they repeat, if that can be read.
 */
export async function createSeriesOnce(
  api: Api,
  schedule: Omit<ScheduleRequest, 'tz_offset_minutes'>,
  known: Known,
): Promise<GarageItem | undefined> {
  const { garage_item_id: id, schedule_text } = schedule;

  async function findSeries(error: unknown) {
    // The post had the same schedule before, so it can't show whether this request has arrived.
    if (known.schedule_text === schedule_text) throw error;
    const post = await api.getFresh(id);
    return post.schedule_text === schedule_text ? { items: [], root: post } : undefined;
  }

  const body = { ...schedule, tz_offset_minutes: new Date().getTimezoneOffset() };
  try {
    const { items, root } = await verifyWrite<Awaited<ReturnType<Api['schedule']>>>(
      api.schedule(body, known.edit_rev),
      (error) =>
        recheckAfterDelay(
          () => findSeries(error),
          (made) => made || garageConflict(error),
        ),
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
