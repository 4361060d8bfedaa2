import { accountDraftStore } from '@/drafts/accountDraftStore';
import { dropWork, keepWork, readWork, type UnsavedWork } from '@/drafts/unsavedWork';
import { findPublication } from '@/garage/data/writes/publishPost';
import { generateUuidv7 } from '@/records/idsAndTimes';
import type { Post, PostCreate } from '@/records/posts/posts';

type Attempt = UnsavedWork & { requestId: string };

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
  const before = ((await readWork(place)) as Attempt[]).find((work) => work.id === id);
  const found = before && (await findPublication(before.requestId));
  const requestId = generateUuidv7();
  if (!found) {
    const attempt: Attempt = { id, media: { uploads: [] }, requestId };
    await keepWork(place, attempt);
  }
  const post = found ?? (await createPost({ ...body, client_request_id: requestId }));
  return { post, forget: () => dropWork(place, id) };
}
