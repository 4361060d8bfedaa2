import { isCancel } from 'axios';
import { clientErrorStatus, verifyWrite, wasRefused } from '@/core/api/writeOutcome';
import { OutcomeError } from '@/core/errors/tellError';
import { uniqueBy } from '@/core/uniqueBy';
import {
  accountDraftStore,
  type DraftStore,
  deleteDraft,
  readDraft,
  readDrafts,
  replaceDraft,
  type StoredDraft,
  storeDraft,
} from '@/drafts/draftStore';
import { runSerially } from '@/platform/store/runSerially';
import { generateUuidv7 } from '@/records/idsAndTimes';
import type { GarageItem } from '@/records/posts/garage';
import { serviceNow } from '@/records/serviceClock';
import type { GarageApi } from '../api/GarageApi';
import { findInGarage } from '../findInGarage';
import { isSharedGarageLeaseCurrent } from '../team/sharedGarageAccess';
import { sharedGarageApiLease } from '../team/withSharedGarageErrors';
import { isApplied, isAwaited, isSameValue } from './garagePatch';

// The service reckons all dates of a series with one offset from UTC, so those beyond a change of clocks would go out
// an hour too early or too late. The app corrects them, and remembers on the device what is left to correct.

/** The posts of a series exist, or may exist: the user must not be offered to create them again. */
export class SeriesMayExistError extends OutcomeError {}

const HOURS_TEXT =
  'Публикации созданы, но после перевода часов некоторые могут выйти на час раньше или позже. Проверьте их время в Гараже.';

type Api = Pick<GarageApi, 'getFresh' | 'list' | 'patch'>;

/** A request for a series. `id` is that of the post that it repeats. */
type SeriesRequest = {
  id: string;
  schedule_text: string;
  /** Minutes from local time to UTC, with which the service reckons the dates. */
  offset: number;
  sentAt: number;
  /** The post had the same schedule before, so that can't show whether this request has arrived. */
  isRepeated: boolean;
};

type Move = { id: string; from: string | null; to: string };

/** A request whose posts are not known yet, or the posts that have to be moved. */
type Unfinished = StoredDraft & (SeriesRequest | { moves: Move[] });

const NO_MEDIA = { media: { uploads: [] } };

/** `serviceNow` is that exact. */
const CLOCK_TOLERANCE_MS = 2000;

/** A request that hasn't arrived by then never will. */
const LATEST_ARRIVAL_MS = 10 * 60_000;

/** One for each garage. */
function openStore(api: Api): DraftStore {
  const own = accountDraftStore('series_hours');
  const lease = sharedGarageApiLease(api);
  return {
    key: `${own.key}/${lease?.scopeKey ?? 'personal'}`,
    isCurrent: () => own.isCurrent() && (!lease || isSharedGarageLeaseCurrent(lease)),
  };
}

/** One series of a garage after the other, so that none is corrected twice. */
export const inSeriesQueue = <T>(api: Api, task: () => Promise<T>): Promise<T> =>
  runSerially(`series:${openStore(api).key}`, task);

/**
 * Called before a series is requested: from then on its hours are corrected even if the app ends. Returns an earlier
 * request for the same, if its outcome is unknown: the posts may have been made by that one.
 */
export async function rememberSeries(api: Api, request: SeriesRequest): Promise<SeriesRequest> {
  const store = openStore(api);
  const earlier = (await readDraft(store, request.id)) as Unfinished | undefined;
  if (
    earlier &&
    'offset' in earlier &&
    earlier.schedule_text === request.schedule_text &&
    earlier.offset === request.offset
  )
    return earlier;
  // With the next request nothing would tell any more which posts the earlier one has made.
  if (earlier) {
    await finish(api, earlier).catch((error) => {
      // Its posts are known by now, and `finishSeries` goes on with them.
      if (!(error instanceof SeriesMayExistError)) throw error;
    });
  }
  await storeDraft(store, { ...request, ...NO_MEDIA });
  return request;
}

export const forgetSeries = (api: Api, id: string) => deleteDraft(openStore(api), id);

/** The posts that the service has made of the request; undefined if there are none. */
export async function findSeries(api: Api, request: SeriesRequest) {
  const { id, schedule_text, sentAt, isRepeated } = request;
  const root = await fetchIfThere(api, id);
  if (root?.schedule_text !== schedule_text) return undefined;
  // The post may have been repeated before, too.
  const isNew = ({ parent_id, created_at }: GarageItem) =>
    parent_id === id && Date.parse(created_at) > sentAt - CLOCK_TOLERANCE_MS;
  const later: GarageItem[] = [];
  await findInGarage(api, (items) => {
    later.push(...items.filter(isNew));
    return undefined;
  });
  return isRepeated && later.length === 0
    ? undefined
    : uniqueBy([root, ...later], (item) => item.id);
}

/** Corrects the hours of a series, and returns whether any were wrong. `posts` are those that the service has made. */
export async function keepHours(api: Api, request: SeriesRequest, posts: GarageItem[]) {
  const moves = posts.flatMap(({ id, scheduled_at: from }): Move[] => {
    const moment = new Date(from ?? '');
    const shift = moment.getTimezoneOffset() - request.offset;
    if (!shift) return [];
    const moved = new Date(moment.getTime() + shift * 60_000);
    // Back over an hour that the clocks skip: the post comes an hour later, as a single one does.
    if (shift < 0 && moved.getTimezoneOffset() !== moment.getTimezoneOffset()) return [];
    return [{ id, from, to: moved.toISOString() }];
  });
  const unfinished = { id: generateUuidv7(), moves, ...NO_MEDIA };
  await replaceDraft(openStore(api), request.id, moves.length > 0 ? unfinished : undefined);
  await movePosts(api, unfinished, posts);
  return moves.length > 0;
}

async function movePosts(
  api: Api,
  { id, moves }: { id: string; moves: Move[] },
  posts: GarageItem[] = [],
) {
  try {
    let refusal: unknown;
    for (const move of moves) {
      const post = posts.find((each) => each.id === move.id) ?? (await fetchIfThere(api, move.id));
      // Corrected already, or changed by somebody who has seen the wrong hour.
      if (!post || !isAwaited(post) || !isSameValue(post.scheduled_at, move.from)) continue;
      const change = { scheduled_at: move.to };
      await verifyWrite(api.patch(post.id, change, post.edit_rev), async () => {
        const stored = await api.getFresh(post.id);
        return isApplied(change, stored) ? stored : undefined;
      }).catch((error) => {
        if (!wasRefused(error)) throw error;
        refusal = error;
      });
    }
    if (refusal) throw refusal;
    await deleteDraft(openStore(api), id);
  } catch (error) {
    throw isCancel(error) ? error : new SeriesMayExistError(HOURS_TEXT);
  }
}

const fetchIfThere = (api: Api, id: string) =>
  api.getFresh(id).catch((error) => {
    if (clientErrorStatus(error) !== 404) throw error;
  });

async function finish(api: Api, unfinished: Unfinished): Promise<boolean> {
  if ('moves' in unfinished) {
    await movePosts(api, unfinished);
    return true;
  }
  const { id, offset, sentAt } = unfinished;
  // In another time zone the hours can't be told.
  if (new Date(sentAt).getTimezoneOffset() !== offset) return false;
  const posts = await findSeries(api, unfinished);
  if (posts) return keepHours(api, unfinished, posts);
  if (serviceNow() - sentAt > LATEST_ARRIVAL_MS) await forgetSeries(api, id);
  return false;
}

/** Corrects what was left when the app ended or lost its connection. Returns whether there was anything. */
export const finishSeries = (api: Api): Promise<boolean> =>
  inSeriesQueue(api, async () => {
    const left = (await readDrafts(openStore(api))) as Unfinished[];
    let isMoved = false;
    let problem: unknown;
    for (const each of left) {
      try {
        isMoved = (await finish(api, each)) || isMoved;
      } catch (error) {
        problem = error;
      }
    }
    if (problem) throw problem;
    return isMoved;
  });
