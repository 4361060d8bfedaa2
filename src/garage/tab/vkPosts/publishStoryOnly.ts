import {
  accountDraftStore,
  deleteDraft,
  readDrafts,
  type StoredDraft,
  storeDraft,
} from '@/drafts/draftStore';
import { findPublication } from '@/garage/data/writes/publishPost';
import { generateUuidv7 } from '@/records/idsAndTimes';
import type { Post, PostCreate } from '@/records/posts/posts';

type Attempt = StoredDraft & { requestId: string };

/**
 * Publishes the story of a suggested post once: when the app ended or lost the reply, the next try finds
 * the one that went out, until `forget` is called. `id` names the suggestion.
 */
export async function publishStoryOnly(
  id: string,
  body: PostCreate,
  createPost: (body: PostCreate) => Promise<Post>,
): Promise<{ post: Post; forget: () => Promise<void> }> {
  const place = accountDraftStore('suggested_story');
  const before = ((await readDrafts(place)) as Attempt[]).find((work) => work.id === id);
  const found = before && (await findPublication(before.requestId));
  const requestId = generateUuidv7();
  if (!found) {
    const attempt: Attempt = { id, media: { uploads: [] }, requestId };
    await storeDraft(place, attempt);
  }
  const post = found ?? (await createPost({ ...body, client_request_id: requestId }));
  return { post, forget: () => deleteDraft(place, id) };
}
