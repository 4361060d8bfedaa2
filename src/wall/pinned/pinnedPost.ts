import type { QueryClient } from '@tanstack/react-query';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { isDeepEqual } from '@/core/isDeepEqual';
import { refetchWalls } from '@/post/lastPost/refetchWalls';
import { WallPostSchema } from '@/records/vk/vk';
import { hasVariables, isPublishedFrom } from '@/variables/fillVariables';
import { getCommunityOwnerId } from '@/vk/community';
import { readVkItems } from '@/vk/vkPages';
import { getWallAttachmentRef } from '@/vk/wallAttachments';
import { updateCachedPost } from '../data/cachedWall';
import { addGroupId, type CommunityPost } from '../data/communityPost';
import { fetchPost } from '../data/wallPosts';
import { getMediaRefs } from '../edit/editWallPost';
import { fetchPinnedConfig, type PinnedPostConfig } from './pinnedConfig';
import { getLostParts } from './pinParts';

/** A community's pinned post and the server's settings for renewing it. */
export type Pinned = { ownerId: number; post?: CommunityPost; config: PinnedPostConfig };

export async function fetchPinned(
  cache: QueryClient,
  vk: VkProxyClient,
  groupId: string,
): Promise<Pinned> {
  const owner_id = await getCommunityOwnerId(cache, vk, groupId);
  const [reply, config] = await Promise.all([
    vk.call('wall.get', { owner_id, count: 5, filter: 'owner' }),
    fetchPinnedConfig(groupId),
  ]);
  const post = readVkItems(reply, WallPostSchema).items.find(({ is_pinned }) => is_pinned === 1);
  return { ownerId: Number(owner_id), post: post && addGroupId(groupId)(post), config };
}

export const createPostStub = (group_id: string, owner_id: number, id: number): CommunityPost =>
  addGroupId(group_id)(WallPostSchema.parse({ owner_id, id }));

/**
 * A post as it is by now, with the server's settings if they are about it. A pin that is gone may have been renewed:
 * then they name the new post. A post that is older, or beside the pin, is somebody else's.
 */
export async function fetchLatest(
  vk: VkProxyClient,
  seen: CommunityPost,
): Promise<Partial<Pick<Pinned, 'post' | 'config'>>> {
  const found = await fetchPost(vk, seen);
  if (!(found ?? seen).is_pinned) return { post: found };
  const config = await fetchPinnedConfig(seen.group_id);
  const id = config.current_post_id ?? 0;
  const post = found ?? (id > seen.id ? await fetchPost(vk, { ...seen, id }) : undefined);
  return post?.id === id ? { post, config } : { post };
}

/**
 * The text to edit: as it was typed, unless somebody has corrected it on the wall since. If it has variables and the
 * server renews the post, that would soon undo the correction.
 */
export function pinnedEditorText(onWall: string, id: number, config?: PinnedPostConfig): string {
  const typed = config?.current_post_id === id && config.text;
  if (!typed) return onWall;
  const isRenewed = config.republish_cycle_minutes && hasVariables(typed);
  return isRenewed || isPublishedFrom(onWall, typed) ? typed : onWall;
}

export type PinContent = {
  text: string;
  /** Undefined for a new pin that could not be loaded after its publication. */
  media?: string[];
  lost: string[];
};

/** What others may change in a pin; null without one. */
export const getPinContent = ({ post, config }: Omit<Pinned, 'ownerId'>): PinContent | null =>
  post
    ? {
        text: pinnedEditorText(post.text, post.id, config),
        media: getMediaRefs(post),
        lost: getLostParts(post),
      }
    : null;

/** Whether a pin has nothing new for whoever has `seen` it. The server's renewals lose some parts. */
export const isSeen = (now: PinContent | null, seen: PinContent | null) =>
  !now ||
  (now.text === seen?.text &&
    (!seen.media || isDeepEqual(now.media, seen.media)) &&
    now.lost.every((part) => seen.lost.includes(part)));

type PostToEdit = {
  onWall: CommunityPost;
  /** With the text as typed: the wall shows the values of its variables. */
  typed: CommunityPost;
  /** The server renews the post, each time under a new id. */
  isRenewed: boolean;
};

/** The latest version of a published post, `undefined` if it is gone. Finds a renewed post by its earlier id too. */
export async function fetchPostToEdit(
  cache: QueryClient,
  vk: VkProxyClient,
  post: CommunityPost,
): Promise<PostToEdit | undefined> {
  const { post: onWall, config } = await fetchLatest(vk, post);
  if (!onWall) return undefined;
  if (onWall.id !== post.id) {
    updateCachedPost(cache, post, undefined);
    refetchWalls(cache);
  }
  return {
    onWall,
    typed: { ...onWall, text: pinnedEditorText(onWall.text, onWall.id, config) },
    isRenewed: Boolean(config?.republish_cycle_minutes),
  };
}

/** The post's attachments as VK references, separated by commas. */
export const joinAttachmentRefs = ({ attachments }: CommunityPost): string =>
  attachments.flatMap((attachment) => getWallAttachmentRef(attachment) ?? []).join(',');
