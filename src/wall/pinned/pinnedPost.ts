import type { QueryClient } from '@tanstack/react-query';
import type { VkProxyClient } from '@/core/api/vkProxy';
import type { PostAttachment } from '@/records/posts/postFields';
import { type VkAttachment, WallPostSchema } from '@/records/vk/vk';
import { getCommunityOwnerId } from '@/vk/community';
import { getBestPhotoUrl, getVideoThumbUrl } from '@/vk/pictures';
import { readVkItems } from '@/vk/vkPages';
import { getWallAttachmentRef } from '@/vk/wallAttachments';
import { type CommunityPost, ofCommunity } from '../data/communityPost';
import { findPost } from '../data/wallPosts';
import { toEditedFields } from '../edit/editWallPost';
import { loadConfig, type PinnedConfig } from './pinnedConfig';

/** A community's pinned post, and how the service renews it. */
export type Pinned = { ownerId: number; post: CommunityPost | undefined; config: PinnedConfig };

/** The post that stands pinned on the wall: VK keeps one. */
export async function findPinned(
  vk: VkProxyClient,
  groupId: string,
  owner_id: string | number,
): Promise<CommunityPost | undefined> {
  const reply = await vk.call('wall.get', { owner_id, count: 5, filter: 'owner' });
  const post = readVkItems(reply, WallPostSchema).items.find(({ is_pinned }) => is_pinned === 1);
  return post && ofCommunity(groupId)(post);
}

export async function loadPinned(
  cache: QueryClient,
  vk: VkProxyClient,
  groupId: string,
): Promise<Pinned> {
  const owner_id = await getCommunityOwnerId(cache, vk, groupId);
  const [post, config] = await Promise.all([
    findPinned(vk, groupId, owner_id),
    loadConfig(groupId),
  ]);
  return { ownerId: Number(owner_id), post, config };
}

export const stubOf = (group_id: string, owner_id: number, id: number): CommunityPost =>
  ofCommunity(group_id)(WallPostSchema.parse({ owner_id, id }));

/**
 * The pinned post as it is now: the service may have renewed it since it was loaded. One that somebody
 * else has pinned meanwhile is none of it.
 */
export async function currentPinned(
  vk: VkProxyClient,
  groupId: string,
  { ownerId, post, config: before }: Pinned,
): Promise<Pinned> {
  const config = await loadConfig(groupId);
  const renewed = config.has_config && config.current_post_id;
  const isRenewed = renewed && renewed !== before.current_post_id;
  const known = isRenewed ? stubOf(groupId, ownerId, renewed) : post;
  return { ownerId, config, post: known && (await findPost(vk, known)) };
}

export const hasVariables = (text: string | null | undefined) => /\{[^{}]+\}/.test(text ?? '');

/**
 * The text as it was typed; VK shows the variables' values in their places. Without any, VK has it as it
 * is: somebody may have corrected it there.
 */
export function pinnedEditorText({ post, config }: Pinned): string {
  const isOfPost = config.has_config && config.current_post_id === post?.id;
  return (isOfPost && hasVariables(config.text) && config.text) || post?.text || '';
}

type Media = { owner_id?: number; id?: number; url?: string; title?: string; ext?: string };

function toLocal(attachment: VkAttachment): PostAttachment | undefined {
  const { type, photo, video } = attachment;
  const media = (attachment[type] ?? {}) as Media & { question?: string };
  const vk_ref = `${type}${media.owner_id}_${media.id}`;
  const { url, title, ext } = media;
  if (type === 'photo' && photo) {
    const shown = getBestPhotoUrl(photo);
    return { type, url: shown, preview_url: shown, vk_ref };
  }
  if (type === 'video' && video)
    return { type, preview_url: getVideoThumbUrl(video), title, vk_ref };
  if (type === 'doc') return { type, url, title, ext, vk_ref };
  if (type === 'link') return { type, url, title };
  if (type === 'poll') return { type, vk_ref, title: media.question };
  return undefined;
}

export const vkAttachmentsToLocal = (attachments: VkAttachment[]): PostAttachment[] =>
  attachments.flatMap((attachment) => toLocal(attachment) ?? []);

const names: Record<string, string> = {
  audio: 'аудиозапись',
  market: 'товар',
  album: 'альбом',
  market_album: 'подборка товаров',
  note: 'заметка',
  page: 'страница',
  event: 'встреча',
};

const getName = ({ type }: VkAttachment) => names[type] ?? `вложение «${type}»`;

/** Names each part that is there. */
const namePresent = (parts: Record<string, unknown>) =>
  Object.entries(parts).flatMap(([name, isPresent]) => (isPresent ? name : []));

const getUnpublishableParts = ({ copy_history, marked_as_ads, donut, topic_id }: CommunityPost) =>
  namePresent({
    репост: copy_history.length > 0,
    'пометка о рекламе': marked_as_ads,
    'доступ по подписке': donut?.is_donut,
    тематика: topic_id,
  });

/** What a new post can't take over from the old one. */
export const getLostParts = (post: CommunityPost): string[] => [
  ...getUnpublishableParts(post),
  ...post.attachments.filter((attachment) => !toLocal(attachment)).map(getName),
];

type Options = { isClosed: boolean; isSigned: boolean; source: string };

/** The service renews a pin from its text and references alone, so each renewal loses these options. */
export const getOptionsLostByRenewal = ({ isClosed, isSigned, source }: Options): string[] =>
  namePresent({ 'закрытые комментарии': isClosed, подпись: isSigned, источник: source });

/** All that the post has and its renewals won't. */
export const getPartsLostByRenewal = (post: CommunityPost): string[] => [
  ...getOptionsLostByRenewal(toEditedFields(post)),
  ...getUnpublishableParts(post),
  ...(post.geo ? ['место'] : []),
  ...post.attachments.filter((attachment) => !getWallAttachmentRef(attachment)).map(getName),
];

/** The post's attachments as the service is to renew them. */
export const attachmentsText = ({ attachments }: CommunityPost): string =>
  attachments.flatMap((attachment) => getWallAttachmentRef(attachment) ?? []).join(',');
