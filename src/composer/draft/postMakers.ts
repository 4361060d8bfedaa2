import { isOutcomeUnknown } from '@/core/service/outcome';
import type { GarageApi } from '@/garage/data/GarageApi';
import { hasLanded } from '@/garage/data/writes/garageRecord';
import { findPublication } from '@/garage/data/writes/publishPost';
import type { GarageItem } from '@/records/garage';
import type { Post, PostCreate } from '@/records/posts';
import type { PostPayload } from './buildPostPayload';
import type { OpenRequest } from './draftBackups';
import { readSaveReply, type SaveOutcome, sharedItemOf } from './saveRules';

/** Makes a post of a draft, and finds the one that an earlier try has made, whatever replies got lost. */
export type PostMaker = {
  make: (payload: PostPayload, request: OpenRequest) => Promise<SaveOutcome>;
  find: (request: OpenRequest) => Promise<SaveOutcome | null>;
};

/** For one's own garage: the service knows the request again by its id. */
export const personalMaker = (createPost: (body: PostCreate) => Promise<Post>): PostMaker => ({
  make: async (payload, request) =>
    readSaveReply(await createPost({ ...payload, client_request_id: request.id }), request),
  find: async (request) => {
    const post = await findPublication(request.id);
    return post && readSaveReply(post, request);
  },
});

/** The device's clock and the service's may differ by so much. */
const CLOCKS_DIFFER_MS = 5 * 60_000;

/** For a team's garage, which keeps no account of requests: its list tells what has arrived. */
export function teamMaker(api: Pick<GarageApi, 'create' | 'list'>): PostMaker {
  const outcomeOf = ({ id, edit_rev: revision }: GarageItem): SaveOutcome => ({
    kind: 'saved',
    item: { id, revision },
  });

  async function find({ sent, sentAt }: OpenRequest) {
    const { text, attachments, scheduled_at } = sent;
    const { items } = await api.list();
    const made = items.find(
      (item) =>
        Date.parse(item.created_at) > sentAt - CLOCKS_DIFFER_MS &&
        hasLanded({ text, attachments, scheduled_at }, item),
    );
    return made ? outcomeOf(made) : null;
  }

  return {
    find,
    make: async (_payload, request) => {
      try {
        return outcomeOf(await api.create(sharedItemOf(request.sent)));
      } catch (error) {
        const made = isOutcomeUnknown(error) && (await find(request));
        if (made) return made;
        throw error;
      }
    },
  };
}
