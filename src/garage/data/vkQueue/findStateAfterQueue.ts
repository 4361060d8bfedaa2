import { createVkProxyApi } from '@/core/api/vkProxy';
import { recheckAfterDelay } from '@/core/api/writeOutcome';
import type { QueuedVkPost } from '@/records/posts/vkQueue';
import { serviceNow } from '@/records/serviceClock';
import { WallPostSchema } from '@/records/vk/vk';
import { readVkItems } from '@/vk/vkPages';
import { getWallAttachmentRef, removeAccessKey } from '@/vk/wallAttachments';

/** What has become of a post that is no longer in VK's queue. A colleague may have done it too. */
export type StateAfterQueue = 'published' | 'planned' | 'deleted';

/** With its media, as references without their keys, and the time for which it is planned. */
type PostAfterQueue = { state: StateAfterQueue; media?: string[]; date?: string | null };

type Queued = Pick<QueuedVkPost, 'owner_id' | 'vk_id' | 'text' | 'attachments' | 'date'>;

const RECENT_MS = 10 * 60_000;

const toMedia = (references: (string | null | undefined)[]) =>
  references.flatMap((reference) => (reference ? removeAccessKey(reference) : []));

export const getMedia = ({ attachments }: Pick<Queued, 'attachments'>) =>
  toMedia(attachments.map(({ vk_ref }) => vk_ref));

export const findStateAfterQueue = async (
  ...search: Parameters<typeof findAfterQueue>
): Promise<StateAfterQueue> => (await findAfterQueue(...search)).state;

/** Searches the wall and the postponed posts. `text` is the new text if an edit was sent with the request. */
export async function findAfterQueue(
  post: Queued | undefined,
  loadPostponed: () => Promise<QueuedVkPost[]>,
  text = post?.text ?? '',
): Promise<PostAfterQueue> {
  if (!post) throw new Error('The queue was not loaded');
  const { owner_id, vk_id, date } = post;
  // Leaves out older posts with the same text. A postponed post may just have been published before its `date`.
  const since = date ? Math.min(Date.parse(date), serviceNow() - RECENT_MS) / 1000 - 60 : 0;
  const ownMedia = getMedia(post);
  // VK may publish it under a new id. Without a text it is recognised by its media.
  const isSame = (id: number, words: string, media: string[]) =>
    words.trimEnd() === text.trimEnd() &&
    (id === vk_id || text !== '' || media.some((ref) => ownMedia.includes(ref)));

  async function find(): Promise<PostAfterQueue> {
    const reply = await createVkProxyApi('admin').call('wall.get', { owner_id, count: 20 });
    const wall = readVkItems(reply, WallPostSchema).items;
    const getWallMedia = ({ attachments }: (typeof wall)[number]) =>
      toMedia(attachments.map(getWallAttachmentRef));
    const published = wall.find(
      (each) => isSame(each.id, each.text, getWallMedia(each)) && each.date >= since,
    );
    if (published) return { state: 'published', media: getWallMedia(published) };
    const planned = (await loadPostponed()).find(
      (each) => each.owner_id === owner_id && isSame(each.vk_id, each.text, getMedia(each)),
    );
    return planned
      ? { state: 'planned', media: getMedia(planned), date: planned.date }
      : { state: 'deleted' };
  }
  return recheckAfterDelay(find, ({ state }) => state !== 'deleted');
}
