import type { QueryClient } from '@tanstack/react-query';
import { isCancel } from 'axios';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { isOutcomeUnknown, recheckAfterDelay } from '@/core/api/writeOutcome';
import { OutcomeError } from '@/core/errors/tellError';
import { isDeepEqual } from '@/core/isDeepEqual';
import { getWallAttachmentRef, removeAccessKey } from '@/vk/wallAttachments';
import { areCommentsClosed } from '@/vk/wallPost';
import { updateCachedPost } from '../data/cachedWall';
import type { CommunityPost } from '../data/communityPost';
import { WALL_KEYS } from '../data/wallKeys';
import { fetchPost } from '../data/wallPosts';

/** The fields that the editor can change, apart from the attachments. */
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
  /** The post as fetched right before the save. */
  post: CommunityPost;
  fields: EditedFields;
  /** VK references such as `photo-1_2`, separated by commas. Left out, VK keeps the current ones. */
  attachments?: string;
};

const toFlag = (isOn: boolean) => (isOn ? 1 : 0);

/** `wall.edit` replaces the whole post, so fields that the editor doesn't show must be sent too. */
function toParams({ post, fields, attachments }: WallPostEdit) {
  const { text, isClosed, isSigned, isAd, source, topic } = fields;
  const [lat, long] = post.geo?.coordinates.split(' ').map(Number) ?? [];
  return {
    owner_id: post.owner_id,
    post_id: post.id,
    message: text,
    attachments,
    close_comments: toFlag(isClosed),
    signed: toFlag(isSigned),
    mark_as_ads: toFlag(isAd),
    copyright: source || undefined,
    topic_id: topic || undefined,
    lat,
    long,
    donut_paid_duration: post.donut?.is_donut ? post.donut.paid_duration : undefined,
  };
}

function isEditApplied(now: CommunityPost, { post, fields, attachments }: WallPostEdit) {
  const media = attachments?.split(',').filter(Boolean).map(removeAccessKey);
  const sent = { ...fields, text: fields.text.trimEnd() };
  return (
    isDeepEqual(toEditedFields(now), sent) &&
    isDeepEqual(getMediaRefs(now), media ?? getMediaRefs(post))
  );
}

const UNKNOWN_TEXT = 'Нет связи — неизвестно, сохранились ли правки. Сохраните ещё раз.';

/** Edits a published post in VK and in the cached wall. Returns the new version, if it could be fetched. */
export async function editWallPost(cache: QueryClient, vk: VkProxyClient, edit: WallPostEdit) {
  const { post } = edit;
  const ignoreFailure = (error: unknown) => {
    if (isCancel(error)) throw error;
    return undefined;
  };
  let now: CommunityPost | undefined;
  try {
    await vk.call('wall.edit', toParams(edit));
    now = await fetchPost(vk, post).catch(ignoreFailure);
  } catch (error) {
    if (!isOutcomeUnknown(error)) throw error;
    const isApplied = (found: typeof now) => found && isEditApplied(found, edit);
    now = await recheckAfterDelay(() => fetchPost(vk, post), isApplied).catch(ignoreFailure);
    if (!isApplied(now)) throw new OutcomeError(UNKNOWN_TEXT);
  }
  if (now) updateCachedPost(cache, post, now);
  else void cache.invalidateQueries({ queryKey: WALL_KEYS.posts(post.group_id) });
  return now;
}
