import { verifyWrite } from '@/core/api/writeOutcome';
import type { GarageApi } from '@/garage/data/api/GarageApi';
import { findInGarage } from '@/garage/data/findInGarage';
import { isApplied, isSameValue } from '@/garage/data/writes/garagePatch';
import { keepChosenTime } from '@/garage/data/writes/keepChosenTime';
import { findPublication } from '@/garage/data/writes/publishPost';
import type { GarageItem } from '@/records/posts/garage';
import type { Post, PostCreate } from '@/records/posts/posts';
import { serviceNow } from '@/records/serviceClock';
import type { PendingRequest } from '../recovery/draftBackups';
import { buildSharedGarageCreation, readSaveReply, type SaveOutcome } from './saveRules';

/** The outcome of a request, and the attempt that the post was created from. */
export type MadePost = { outcome: SaveOutcome; request: PendingRequest };

/** Creates a post from a draft idempotently: `find` recognises a post whose reply was lost. */
type PostMaker = {
  /** Called before the first request of a draft: returns what `find` will need. */
  prepare: () => Promise<Pick<PendingRequest, 'known' | 'since'>>;
  make: (payload: PostCreate, request: PendingRequest) => Promise<MadePost>;
  find: (request: PendingRequest) => Promise<MadePost | null>;
};

const getAttempts = (request: PendingRequest): PendingRequest[] => [
  ...(request.earlier ?? []).map((earlier) => ({ ...request, ...earlier })),
  request,
];

/** For one's own garage: the service recognises a request by its id. */
export function createPersonalPostMaker(
  createPost: (body: PostCreate) => Promise<Post>,
): PostMaker {
  async function madePost(post: Post, last: PendingRequest): Promise<MadePost> {
    const [channel] = post.channels;
    const plannedAt = Date.parse(post.created_at) + (channel?.delay_seconds ?? 0) * 1000;
    const distance = ({ immediate, sent }: PendingRequest) =>
      immediate || !sent.scheduled_at ? 0 : Math.abs(Date.parse(sent.scheduled_at) - plannedAt);
    const matchesAttempt = ({ immediate, sent }: PendingRequest) =>
      channel?.post_immediately === immediate &&
      (immediate || !sent.scheduled_at === !channel.delay_seconds) &&
      channel.target_id === sent.target_group &&
      post.text === sent.text &&
      isSameValue(post.attachments, sent.attachments);
    const [request = last] = getAttempts(last)
      .filter(matchesAttempt)
      // The time is never exactly the chosen one: it was sent as "in N seconds".
      .sort((a, b) => distance(a) - distance(b));
    const time = request.immediate ? null : request.sent.scheduled_at;
    return { outcome: readSaveReply(await keepChosenTime(post, time), request), request };
  }
  return {
    prepare: async () => ({}),
    make: async (payload, request) => madePost(await createPost(payload), request),
    find: async (request) => {
      const post = await findPublication(request.id);
      return post && madePost(post, request);
    },
  };
}

/**
 * For a team's garage, where requests have no id: the post must have the same content, and must not have been there
 * before the first try.
 */
export function createTeamPostMaker(api: Pick<GarageApi, 'create' | 'list'>): PostMaker {
  const madePost = ({ id, edit_rev: revision }: GarageItem, request: PendingRequest): MadePost => ({
    outcome: { kind: 'saved', item: { id, revision } },
    request,
  });

  async function find(last: PendingRequest): Promise<MadePost | null> {
    const { known = [], since = 0 } = last;
    const isNew = ({ id, created_at }: GarageItem) =>
      !known.includes(id) && !(Date.parse(created_at) < since - CLOCK_TOLERANCE_MS);
    const found = await findInGarage(api, (items) => {
      for (const request of getAttempts(last)) {
        const { text, attachments, scheduled_at } = request.sent;
        const content = { text, attachments, scheduled_at };
        const made = items.find((item) => isNew(item) && isApplied(content, item));
        if (made) return madePost(made, request);
      }
      // The newest come first, so only older ones follow.
      return items.some(isNew) ? undefined : null;
    });
    return found ?? null;
  }

  return {
    async prepare() {
      const { items } = await api.list();
      return { known: items.map(({ id }) => id), since: serviceNow() };
    },
    find,
    make: (_payload, request) =>
      verifyWrite(
        api.create(buildSharedGarageCreation(request.sent)).then((item) => madePost(item, request)),
        async () => (await find(request)) ?? undefined,
      ),
  };
}

/** How far off the app's reckoning of the service's clock can be. */
const CLOCK_TOLERANCE_MS = 5000;
