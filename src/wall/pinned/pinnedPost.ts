import type { QueryClient } from '@tanstack/react-query';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { refetchWalls } from '@/post/lastPost/refetchWalls';
import type { PostAttachment } from '@/records/posts/postFields';
import { type VkAttachment, WallPostSchema } from '@/records/vk/vk';
import { hasVariables } from '@/variables/fillVariables';
import { getCommunityOwnerId } from '@/vk/community';
import { getBestPhotoUrl, getVideoThumbUrl } from '@/vk/pictures';
import { readVkItems } from '@/vk/vkPages';
import { getWallAttachmentRef } from '@/vk/wallAttachments';
import { updateCachedPost } from '../data/cachedWall';
import { addGroupId, type CommunityPost } from '../data/communityPost';
import { fetchPost } from '../data/wallPosts';
import { toEditedFields } from '../edit/editWallPost';
import { fetchPinnedConfig, type PinnedPostConfig } from './pinnedConfig';

/** A community's pinned post and the server's settings for renewing it. */
export type Pinned = { ownerId: number; post: CommunityPost | undefined; config: PinnedPostConfig };

/** The pinned post on the wall. VK allows only one. */
export async function fetchPinnedPost(
  vk: VkProxyClient,
  groupId: string,
  owner_id: string | number,
): Promise<CommunityPost | undefined> {
  const reply = await vk.call('wall.get', { owner_id, count: 5, filter: 'owner' });
  const post = readVkItems(reply, WallPostSchema).items.find(({ is_pinned }) => is_pinned === 1);
  return post && addGroupId(groupId)(post);
}

export async function fetchPinned(
  cache: QueryClient,
  vk: VkProxyClient,
  groupId: string,
): Promise<Pinned> {
  const owner_id = await getCommunityOwnerId(cache, vk, groupId);
  const [post, config] = await Promise.all([
    fetchPinnedPost(vk, groupId, owner_id),
    fetchPinnedConfig(groupId),
  ]);
  return { ownerId: Number(owner_id), post, config };
}

export const createPostStub = (group_id: string, owner_id: number, id: number): CommunityPost =>
  addGroupId(group_id)(WallPostSchema.parse({ owner_id, id }));

/**
 * The latest version of the pinned post: the server may have republished it under a new id. A different
 * post that somebody else has pinned meanwhile is ignored.
 */
export async function refetchPinned(
  vk: VkProxyClient,
  groupId: string,
  { ownerId, post, config: before }: Pinned,
): Promise<Pinned> {
  const config = await fetchPinnedConfig(groupId);
  const renewed = config.has_config && config.current_post_id;
  const isRenewed = renewed && renewed !== before.current_post_id;
  const known = isRenewed ? createPostStub(groupId, ownerId, renewed) : post;
  return { ownerId, config, post: known && (await fetchPost(vk, known)) };
}

/**
 * The text to edit. With variables it comes from the server's settings, because the post on the wall shows
 * their values. Otherwise it comes from VK, where somebody may have corrected it.
 */
export function pinnedEditorText({ post, config }: Pick<Pinned, 'post' | 'config'>): string {
  const isConfigOfPost = config.has_config && config.current_post_id === post?.id;
  return (isConfigOfPost && hasVariables(config.text) && config.text) || post?.text || '';
}

type PostToEdit = {
  onWall: CommunityPost;
  /** With the text's variables, whose values the wall shows. */
  typed: CommunityPost;
  /** The server renews the post, each time under a new id. */
  isRenewed?: boolean;
};

/** The latest version of a published post, `undefined` if it is gone. Finds a renewed post by its earlier id too. */
export async function fetchPostToEdit(
  cache: QueryClient,
  vk: VkProxyClient,
  post: CommunityPost,
): Promise<PostToEdit | undefined> {
  const found = await fetchPost(vk, post);
  if (!(found ?? post).is_pinned) return found && { onWall: found, typed: found };
  const config = await fetchPinnedConfig(post.group_id);
  const onWall = found ?? (await fetchRenewed(vk, post, config));
  if (!onWall) return undefined;
  if (!found) {
    updateCachedPost(cache, post, undefined);
    refetchWalls(cache);
  }
  return {
    onWall,
    typed: { ...onWall, text: pinnedEditorText({ post: onWall, config }) },
    isRenewed: config.has_config && config.current_post_id === onWall.id,
  };
}

const fetchRenewed = async (
  vk: VkProxyClient,
  { group_id, owner_id }: CommunityPost,
  { has_config, current_post_id: id }: PinnedPostConfig,
) => (has_config && id ? fetchPost(vk, createPostStub(group_id, owner_id, id)) : undefined);

type Media = { owner_id?: number; id?: number; url?: string; title?: string; ext?: string };

function toPostAttachment(attachment: VkAttachment): PostAttachment | undefined {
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
  attachments.flatMap((attachment) => toPostAttachment(attachment) ?? []);

const ATTACHMENT_NAMES: Record<string, string> = {
  audio: 'аудиозапись',
  market: 'товар',
  album: 'альбом',
  market_album: 'подборка товаров',
  note: 'заметка',
  page: 'страница',
  event: 'встреча',
};

const getName = ({ type }: VkAttachment) => ATTACHMENT_NAMES[type] ?? `вложение «${type}»`;

/** Returns the names of the parts with a truthy value. */
const getPresentNames = (parts: Record<string, unknown>) =>
  Object.entries(parts).flatMap(([name, isPresent]) => (isPresent ? name : []));

const getUnpublishableParts = ({ copy_history, marked_as_ads, donut, topic_id }: CommunityPost) =>
  getPresentNames({
    репост: copy_history.length > 0,
    'пометка о рекламе': marked_as_ads,
    'доступ по подписке': donut?.is_donut,
    тематика: topic_id,
  });

/** Names what can't be copied from the pinned post to a new one. */
export const getLostParts = (post: CommunityPost): string[] => [
  ...getUnpublishableParts(post),
  ...post.attachments.filter((attachment) => !toPostAttachment(attachment)).map(getName),
];

type Options = {
  isClosed: boolean;
  isSigned: boolean;
  source: string;
  geo: CommunityPost['geo'];
};

/** The server renews a post from its text and attachments only, so each renewal loses these options. */
export const getOptionsLostByRenewal = ({ isClosed, isSigned, source, geo }: Options): string[] =>
  getPresentNames({
    'закрытые комментарии': isClosed,
    подпись: isSigned,
    источник: source,
    место: geo,
  });

/** Names everything of a post that its renewals will lose. */
export const getPartsLostByRenewal = (post: CommunityPost): string[] => [
  ...getOptionsLostByRenewal({ ...toEditedFields(post), geo: post.geo }),
  ...getUnpublishableParts(post),
  ...post.attachments.filter((attachment) => !getWallAttachmentRef(attachment)).map(getName),
];

/** The post's attachments as VK references, separated by commas. */
export const joinAttachmentRefs = ({ attachments }: CommunityPost): string =>
  attachments.flatMap((attachment) => getWallAttachmentRef(attachment) ?? []).join(',');
