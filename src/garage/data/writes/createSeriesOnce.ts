import { isCancel } from 'axios';
import { isOutcomeUnknown, recheckAfterDelay, verifyWrite } from '@/core/api/writeOutcome';
import { garageConflict } from '@/core/errors/revisionConflict';
import type { GarageApi } from '@/garage/data/api/GarageApi';
import { showAlert } from '@/platform/dialogs/alert';
import { endsBeforeStart } from '@/post/ads/placementEnd';
import type { GarageItem, ScheduleRequest } from '@/records/posts/garage';
import { serviceNow } from '@/records/serviceClock';
import { formatDate } from '@/ui/format/formatDate';
import { isApplied } from './garagePatch';

/** The posts of a series exist, or may exist: the user must not be offered to create them again. */
export class SeriesMayExistError extends Error {}

const UNKNOWN_TEXT =
  'Не удалось узнать, созданы ли публикации. Проверьте Гараж, прежде чем создавать ещё раз.';

const NO_DATES_TEXT = 'По этому расписанию не выйдет ни одной публикации';

const HOURS_TEXT =
  'Публикации созданы, но после перевода часов некоторые могут выйти на час раньше или позже. Проверьте их время в Гараже.';

/** Each post of a series copies the end of the placement. */
const ENDS_TOO_EARLY_TEXT =
  'Публикации, которые назначены позже окончания размещения, удалятся, как только выйдут. Измените его в их реквизитах.';

/** `serviceNow` is that exact. */
const CLOCK_TOLERANCE_MS = 2000;

type Api = Pick<GarageApi, 'schedule' | 'getFresh' | 'list' | 'patch'>;
type Known = { edit_rev?: number; schedule_text?: string | null; scheduled_at?: string | null };

/** The dates that a schedule means. Throws if the service can't parse it, or if it means none. */
export async function validateSeries(api: Pick<GarageApi, 'scheduleValidate'>, text: string) {
  const { error, dates, ...preview } = await api.scheduleValidate({
    schedule_text: text,
    tz_offset_minutes: getTimezoneOffset(),
  });
  const count = preview.count || dates.length;
  if (error || count === 0) throw new Error(error || NO_DATES_TEXT);
  return { dates, count };
}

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

  const offset = getTimezoneOffset();
  const sentAt = serviceNow();

  async function findSeries(error: unknown) {
    // The post had the same schedule before, so it can't show whether this request has arrived.
    if (known.schedule_text === schedule_text) throw error;
    const post = await api.getFresh(id);
    if (post.schedule_text !== schedule_text) return undefined;
    // The post may have been repeated before, too.
    const isNew = ({ parent_id, created_at }: GarageItem) =>
      parent_id === id && Date.parse(created_at) > sentAt - CLOCK_TOLERANCE_MS;
    return { items: [post, ...(await api.list()).items.filter(isNew)], root: post };
  }

  try {
    const { items, root } = await verifyWrite<Awaited<ReturnType<Api['schedule']>>>(
      api.schedule({ ...schedule, tz_offset_minutes: offset }, known.edit_rev),
      (error) =>
        recheckAfterDelay(
          () => findSeries(error),
          (made) => made || garageConflict(error),
        ),
      (error) => isOutcomeUnknown(error) || garageConflict(error),
    );
    if (items.some((item) => endsBeforeStart(item, Date.parse(item.scheduled_at ?? ''))))
      showAlert('Размещение закончится раньше серии', ENDS_TOO_EARLY_TEXT);
    const isMoved = await keepHours(api, items, offset);
    const sent = isMoved ? undefined : (root ?? items.find((item) => item.id === id));
    const saved = sent ?? (await api.getFresh(id).catch(() => undefined));
    tellNewTime(known.scheduled_at, saved?.scheduled_at);
    return saved;
  } catch (error) {
    throw isOutcomeUnknown(error) ? new SeriesMayExistError(UNKNOWN_TEXT) : error;
  }
}

/** The service gives the post itself the first of the days, so it no longer goes out when it was planned before. */
function tellNewTime(before: string | null | undefined, after: string | null | undefined) {
  const planned = Date.parse(before ?? '');
  if (!after || !(planned > serviceNow()) || planned === Date.parse(after)) return;
  const [was, is] = [before, after].map((time) => formatDate(time, 'moment'));
  showAlert(
    'Время поста изменилось',
    `Он был назначен на ${was}. Теперь он первый в новом расписании и выйдет ${is}.`,
  );
}

/** Minutes to add to the device's local time to reach UTC, as the service wants them with every schedule. */
const getTimezoneOffset = () => new Date(serviceNow()).getTimezoneOffset();

/**
 * The service reckons all dates of a series with one offset, so those beyond a change of clocks would go out an hour
 * too early or too late. Corrects them, and returns whether there were any.
 */
async function keepHours(api: Api, series: GarageItem[], offset: number) {
  try {
    let isMoved = false;
    for (const { id, scheduled_at, edit_rev } of series) {
      const moment = new Date(scheduled_at ?? '');
      const shift = moment.getTimezoneOffset() - offset;
      if (!shift) continue;
      moment.setTime(moment.getTime() + shift * 60_000);
      const change = { scheduled_at: moment.toISOString() };
      await verifyWrite(api.patch(id, change, edit_rev), async () => {
        const post = await api.getFresh(id);
        return isApplied(change, post) ? post : undefined;
      });
      isMoved = true;
    }
    return isMoved;
  } catch (error) {
    throw isCancel(error) ? error : new SeriesMayExistError(HOURS_TEXT);
  }
}
