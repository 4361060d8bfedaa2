import { VK_HOME_URL } from '@/core/vkHosts';
import { serviceNow } from '@/records/serviceClock';
import type { WallPost } from '@/records/vk/vk';

export type PostRef = { owner_id: number; id: number };

/** A unique key. A post's `id` alone is unique only on its wall. */
export const getPostKey = ({ owner_id, id }: PostRef) => `${owner_id}_${id}`;

/** The post's page at VK. `key` is that of `getPostKey`, as is the service's `vk_post_id`. */
export const getWallPostUrl = (key: string | null) => `${VK_HOME_URL}wall${key}`;

export const areCommentsClosed = ({ comments_disabled, comments }: WallPost) =>
  comments_disabled === 1 || comments.can_open === 1;

const EDITABLE_SECONDS = 48 * 3600;

/** VK allows edits for 48 hours after publication. */
export const isStillEditable = ({ date }: WallPost) =>
  serviceNow() / 1000 - date < EDITABLE_SECONDS;

/** The beginning of the query keys of all walls, to invalidate them after a publication. */
export const WALL_POSTS_PREFIX = ['vk-wall'] as const;
