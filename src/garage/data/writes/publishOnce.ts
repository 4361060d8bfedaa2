import { leaveOutcomeOpen, wasRefused } from '@/core/api/writeOutcome';
import { generateUuidv7 } from '@/records/idsAndTimes';
import type { PostCreate } from '@/records/posts/posts';

type Publication<Made> = {
  /** The id of an earlier request for this post, if its outcome is unknown. */
  earlierId: string | undefined;
  /** What that request has published; null if nothing. Throws when it can't tell. */
  find: (earlierId: string) => Promise<Made | null>;
  /** Called right before the request. Throws when the post can't go out any more. */
  buildBody: () => PostCreate;
  /** Remembers on the device that a request goes out under this id, … */
  store: (id: string) => Promise<unknown>;
  /** … and takes that back: it was refused. An earlier one can still arrive. */
  restore: () => unknown;
  createPost: (body: PostCreate) => Promise<Made>;
};

/**
 * Publishes a post once, however often the user presses, also after a restart. First it looks for what an earlier
 * request has published after all; if nobody can tell, nothing is sent. A repetition has the id of that request, from
 * which the service creates only one post. The caller forgets the id once all is done.
 */
export async function publishOnce<Made>(publication: Publication<Made>): Promise<Made> {
  const { earlierId, find, buildBody, store, restore, createPost } = publication;
  const found =
    earlierId &&
    (await find(earlierId).catch((error) => {
      leaveOutcomeOpen(error);
      throw error;
    }));
  if (found) return found;
  const body = { ...buildBody(), client_request_id: earlierId ?? generateUuidv7() };
  await store(body.client_request_id);
  return createPost(body).catch(async (error) => {
    if (wasRefused(error)) await restore();
    throw error;
  });
}
