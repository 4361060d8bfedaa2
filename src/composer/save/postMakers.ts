import { verifyWrite } from '@/core/api/outcome';
import type { GarageApi } from '@/garage/data/api/GarageApi';
import { isApplied, isSameValue } from '@/garage/data/writes/garagePatch';
import { findPublication } from '@/garage/data/writes/publishPost';
import type { GarageItem } from '@/records/posts/garage';
import type { Post, PostCreate } from '@/records/posts/posts';
import type { OpenRequest } from '../recovery/draftBackups';
import type { PostPayload } from './buildPostPayload';
import { readSaveReply, type SaveOutcome, sharedItemOf } from './saveRules';

/** What has become of a request, and as which of its tries the post was made. */
export type MadePost = { outcome: SaveOutcome; request: OpenRequest };

/** Makes a post of a draft, and finds the one that an earlier try has made, whatever replies got lost. */
export type PostMaker = {
  /** What `find` will need; asked before the first request of a draft. */
  begin: () => Promise<Pick<OpenRequest, 'known'>>;
  make: (payload: PostPayload, request: OpenRequest) => Promise<MadePost>;
  find: (request: OpenRequest) => Promise<MadePost | null>;
};

const triesOf = (request: OpenRequest): OpenRequest[] => [
  ...(request.earlier ?? []).map((earlier) => ({ ...request, ...earlier })),
  request,
];

/** For one's own garage: the service knows the request again by its id. */
export function personalMaker(createPost: (body: PostCreate) => Promise<Post>): PostMaker {
  function madePost(post: Post, last: OpenRequest): MadePost {
    const [channel] = post.channels;
    const isMadeOf = ({ immediate, sent }: OpenRequest) =>
      channel?.post_immediately === immediate &&
      channel.target_id === sent.target_group &&
      post.text === sent.text &&
      isSameValue(post.attachments, sent.attachments);
    const request = triesOf(last).find(isMadeOf) ?? last;
    return { outcome: readSaveReply(post, request), request };
  }
  return {
    begin: async () => ({}),
    make: async (payload, request) =>
      madePost(await createPost({ ...payload, client_request_id: request.id }), request),
    find: async (request) => {
      const post = await findPublication(request.id);
      return post && madePost(post, request);
    },
  };
}

/** For a team's garage, which keeps no account of requests: its list tells what has arrived. */
export function teamMaker(api: Pick<GarageApi, 'create' | 'list'>): PostMaker {
  const madePost = ({ id, edit_rev: revision }: GarageItem, request: OpenRequest): MadePost => ({
    outcome: { kind: 'saved', item: { id, revision } },
    request,
  });

  async function find(last: OpenRequest) {
    const { items } = await api.list();
    const others = items.filter(({ id }) => !last.known?.includes(id));
    for (const request of triesOf(last)) {
      const { text, attachments, scheduled_at } = request.sent;
      const made = others.find((item) => isApplied({ text, attachments, scheduled_at }, item));
      if (made) return madePost(made, request);
    }
    return null;
  }

  return {
    begin: async () => ({ known: (await api.list()).items.map(({ id }) => id) }),
    find,
    make: (_payload, request) =>
      verifyWrite(
        api.create(sharedItemOf(request.sent)).then((item) => madePost(item, request)),
        async () => (await find(request)) ?? undefined,
      ),
  };
}
