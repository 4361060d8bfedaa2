import type { GarageUpdate } from '@/records/posts/garage';
import { PAST_SCHEDULE_ERROR } from '@/ui/format/scheduleDates';

/** Why the placement can't end at that time: the service would delete the post as soon as it is out. */
export function placementEndProblem(
  end: string | null | undefined,
  scheduledAt: string | null | undefined,
  now: number,
): string | null {
  if (!end) return null;
  const time = Date.parse(end);
  if (time <= now) return PAST_SCHEDULE_ERROR;
  return scheduledAt && time <= Date.parse(scheduledAt)
    ? 'Пост назначен позже этого времени и удалится, как только выйдет'
    : null;
}

/** True when the service would delete the ad as soon as it is out at `start`. */
export const endsBeforeStart = (
  { is_ad, ord_delete_at }: Pick<GarageUpdate, 'is_ad' | 'ord_delete_at'>,
  start: number,
): boolean => is_ad === true && Boolean(ord_delete_at) && Date.parse(ord_delete_at ?? '') <= start;

export const ENDS_BEFORE_START_TEXT =
  'Размещение закончится раньше, чем реклама выйдет. Измените его окончание в реквизитах';
