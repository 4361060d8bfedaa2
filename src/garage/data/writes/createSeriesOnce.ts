import {
  isOutcomeUnknown,
  recheckAfterDelay,
  verifyWrite,
  wasRefused,
} from '@/core/api/writeOutcome';
import { garageConflict } from '@/core/errors/revisionConflict';
import type { GarageApi } from '@/garage/data/api/GarageApi';
import { showAlert } from '@/platform/dialogs/alert';
import { endsBeforeStart } from '@/post/ads/placementEnd';
import type { GarageItem, GarageUpdate, ScheduleRequest } from '@/records/posts/garage';
import { serviceNow } from '@/records/serviceClock';
import { formatDate } from '@/ui/format/formatDate';
import {
  findSeries,
  forgetSeries,
  inSeriesQueue,
  keepHours,
  rememberSeries,
  SeriesMayExistError,
} from './seriesHours';

const UNKNOWN_TEXT =
  'Не удалось узнать, созданы ли публикации. Проверьте Гараж, прежде чем создавать ещё раз.';

const NO_DATES_TEXT = 'По этому расписанию не выйдет ни одной публикации: проверьте даты';

const ENDS_BEFORE_SERIES_TEXT =
  'Размещение закончится раньше, чем выйдет вся серия. Измените его окончание в реквизитах';

/** Each post of a series copies the end of the placement. Told when that is seen only afterwards. */
const ENDS_TOO_EARLY_TEXT =
  'Публикации, назначенные позже окончания размещения, удалятся, как только выйдут. Измените окончание в их реквизитах.';

type Api = Pick<GarageApi, 'schedule' | 'getFresh' | 'list' | 'patch'>;
type Schedule = Omit<ScheduleRequest, 'tz_offset_minutes'>;
type Known = { edit_rev?: number; schedule_text?: string | null; scheduled_at?: string | null };

/** The service lists dates in words: "01.08.27 в 12:00". NaN if it writes them otherwise. */
function readDate(text: string): number {
  const parts = /^(\d+)\.(\d+)\.(\d+)\D+(\d+):(\d+)$/.exec(text)?.slice(1).map(Number) ?? [];
  const [day = Number.NaN, month = 0, year = 0, hour, minute] = parts;
  return new Date(2000 + (year % 100), month - 1, day, hour, minute).getTime();
}

/**
 * The dates that a schedule means for this post. Throws if the service can't parse it, if it means none, or if a post
 * would come after the end of an ad's placement.
 */
export async function validateSeries(
  api: Pick<GarageApi, 'scheduleValidate'>,
  text: string,
  post: Pick<GarageUpdate, 'is_ad' | 'ord_delete_at'>,
) {
  const { error, dates, ...preview } = await api.scheduleValidate({
    schedule_text: text,
    tz_offset_minutes: getTimezoneOffset(),
  });
  const count = preview.count || dates.length;
  if (error || count === 0) throw new Error(error || NO_DATES_TEXT);
  if (dates.some((date) => endsBeforeStart(post, readDate(date)))) {
    throw new Error(ENDS_BEFORE_SERIES_TEXT);
  }
  return { dates, count };
}

/**
 * Creates the dated posts of a series, idempotently: after a lost reply it looks whether they are there.
 * Returns the post that they repeat, if that can be read.
 */
export const createSeriesOnce = (
  api: Api,
  schedule: Schedule,
  known: Known,
): Promise<GarageItem | undefined> => inSeriesQueue(api, () => create(api, schedule, known));

async function create(api: Api, schedule: Schedule, known: Known) {
  const { garage_item_id: id, schedule_text } = schedule;
  const offset = getTimezoneOffset();
  const isRepeated = known.schedule_text === schedule_text;
  const sentAt = serviceNow();
  const request = await rememberSeries(api, { id, schedule_text, offset, sentAt, isRepeated });

  async function findMade(error: unknown) {
    if (isRepeated) throw error;
    const items = await findSeries(api, request);
    return items && { items, root: items[0] };
  }

  try {
    const { items, root } = await verifyWrite<Awaited<ReturnType<Api['schedule']>>>(
      api.schedule({ ...schedule, tz_offset_minutes: offset }, known.edit_rev),
      (error) =>
        recheckAfterDelay(
          () => findMade(error),
          (made) => made || garageConflict(error),
        ),
      { isUncertain: (error) => isOutcomeUnknown(error) || garageConflict(error) },
    );
    if (items.some((item) => endsBeforeStart(item, Date.parse(item.scheduled_at ?? ''))))
      showAlert('Размещение закончится раньше серии', ENDS_TOO_EARLY_TEXT);
    const isMoved = await keepHours(api, request, items);
    const sent = isMoved ? undefined : (root ?? items.find((item) => item.id === id));
    const saved = sent ?? (await api.getFresh(id).catch(() => undefined));
    tellNewTime(known.scheduled_at, saved?.scheduled_at);
    return saved;
  } catch (error) {
    if (wasRefused(error)) await forgetSeries(api, id);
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
