import { isCancel } from 'axios';
import { pollUntil } from '@/core/api/pollUntil';
import { clientErrorStatus, isTemporaryFailure, verifyWrite } from '@/core/api/writeOutcome';
import { getSessionCache } from '@/core/cache/sessionCache';
import { OutcomeError } from '@/core/errors/tellError';
import type { Post } from '@/records/posts/posts';
import { serviceNow } from '@/records/serviceClock';
import { createGarageApi } from '../api/createGarageApi';
import { refetchNewPosts } from '../garageList';
import { isApplied, isAwaited } from './garagePatch';

const UNCHECKED_TEXT =
  'Пост уже в Гараже, но не удалось проверить его время. Нажмите ещё раз: второго поста не будет';

const toMinute = (moment: string | null) => Math.floor(Date.parse(moment ?? '') / 60_000);

/**
 * For a new post in one's own garage, whose time was sent as "in N seconds": a slow request makes it late, and a phone's
 * clock that was changed since the last reply makes it wrong. Corrects it if it isn't in the chosen minute. When it
 * throws, the post exists, so the caller must find it again before he repeats this.
 */
export async function keepChosenTime(post: Post, chosen?: string | null): Promise<Post> {
  if (!chosen || Date.parse(chosen) <= serviceNow()) return post;
  const [id] = post.garage_item_ids;
  if (!id) return post;
  const api = createGarageApi();
  const revisions = post.garage_item_revisions;
  try {
    const stored = await pollUntil(() => api.getFresh(id), { everyMs: 2000, forMs: 10_000 });
    if (!stored) throw new Error('No answer');
    const isChangedSince = stored.edit_rev !== (revisions?.[id] ?? stored.edit_rev);
    const isRight = toMinute(stored.scheduled_at) === toMinute(chosen);
    if (isRight || isChangedSince || !isAwaited(stored)) return post;
    const change = { scheduled_at: chosen };
    const { edit_rev } = await verifyWrite(api.patch(id, change, stored.edit_rev), async () => {
      const now = await api.getFresh(id);
      return isApplied(change, now) ? now : undefined;
    });
    refetchNewPosts(getSessionCache().queryClient);
    return { ...post, garage_item_revisions: { ...revisions, [id]: edit_rev } };
  } catch (error) {
    if (isCancel(error)) throw error;
    // Refused: somebody has deleted, changed or published it since.
    if (clientErrorStatus(error) && !isTemporaryFailure(error)) return post;
    // An error of the request would tell the caller that the post isn't there.
    throw new OutcomeError(UNCHECKED_TEXT);
  }
}
