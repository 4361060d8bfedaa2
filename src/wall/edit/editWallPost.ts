import type { QueryClient } from '@tanstack/react-query';
import { isOutcomeUnknown, recheckAfterDelay } from '@/core/api/outcome';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { isDeepEqual } from '@/core/isDeepEqual';
import { getWallAttachmentRef, removeAccessKey } from '@/vk/wallAttachments';
import { areCommentsClosed } from '@/vk/wallPost';
import type { CommunityPost } from '../data/communityPost';
import { showPost } from '../data/useChangePost';
import { WALL_KEYS } from '../data/wallKeys';
import { findPost } from '../data/wallPosts';

/** What the editor changes of a post besides its attachments. */
export type EditedFields = ReturnType<typeof toEditedFields>;

export const toEditedFields = (post: CommunityPost) => ({
  // VK cuts off spaces and line breaks at the end.
  text: post.text.trimEnd(),
  isClosed: areCommentsClosed(post),
  isSigned: Boolean(post.signer_id),
  isAd: post.marked_as_ads === 1,
  source: post.copyright?.link ?? '',
  /** 0 for none. */
  topic: post.topic_id ?? 0,
});

/** References without access keys, which VK changes from time to time. */
export const getMediaRefs = ({ attachments }: CommunityPost) =>
  attachments.map((each) => removeAccessKey(getWallAttachmentRef(each) ?? each.type));

export type WallPostEdit = {
  /** The post as it was read just before. */
  post: CommunityPost;
  fields: EditedFields;
  /** References; without them `wall.edit` is to leave the attachments alone. */
  attachments?: string;
};

const flag = (isOn: boolean) => (isOn ? 1 : 0);

/** `wall.edit` takes the whole post, so what the editor doesn't show is sent as it is. */
function toParams({ post, fields, attachments }: WallPostEdit) {
  const { text, isClosed, isSigned, isAd, source, topic } = fields;
  const [lat, long] = post.geo?.coordinates.split(' ').map(Number) ?? [];
  return {
    owner_id: post.owner_id,
    post_id: post.id,
    message: text,
    attachments,
    close_comments: flag(isClosed),
    signed: flag(isSigned),
    mark_as_ads: flag(isAd),
    copyright: source || undefined,
    topic_id: topic || undefined,
    lat,
    long,
    donut_paid_duration: post.donut?.is_donut ? post.donut.paid_duration : undefined,
  };
}

function isAsSent(now: CommunityPost, { post, fields, attachments }: WallPostEdit) {
  const media = attachments?.split(',').filter(Boolean).map(removeAccessKey);
  const sent = { ...fields, text: fields.text.trimEnd() };
  return (
    isDeepEqual(toEditedFields(now), sent) &&
    isDeepEqual(getMediaRefs(now), media ?? getMediaRefs(post))
  );
}

const UNKNOWN_TEXT =
  'Связь прервалась, и неизвестно, дошло ли изменение. Ваш текст здесь: сохраните ещё раз.';

/** Changes a post on its own wall, which shows it at once. Returns the post as it is now, if that is known. */
export async function editWallPost(cache: QueryClient, vk: VkProxyClient, edit: WallPostEdit) {
  const { post } = edit;
  const look = () => findPost(vk, post).catch(() => undefined);
  let now: CommunityPost | undefined;
  try {
    await vk.call('wall.edit', toParams(edit));
    now = await look();
  } catch (error) {
    if (!isOutcomeUnknown(error)) throw error;
    const isDone = (found: typeof now) => found && isAsSent(found, edit);
    now = await recheckAfterDelay(look, isDone);
    if (!isDone(now)) throw new Error(UNKNOWN_TEXT);
  }
  if (now) await showPost(cache, post, now);
  else void cache.invalidateQueries({ queryKey: WALL_KEYS.posts(post.group_id) });
  return now;
}
