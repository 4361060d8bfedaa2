import type { WallPost } from '@/records/vk/vk';

export type PostRef = { owner_id: number; id: number };

/** A unique key. A post's `id` alone is unique only on its wall. */
export const getPostKey = ({ owner_id, id }: PostRef) => `${owner_id}_${id}`;

export const areCommentsClosed = ({ comments_disabled, comments }: WallPost) =>
  comments_disabled === 1 || comments.can_open === 1;

/** The beginning of the query keys of all walls, to invalidate them after a publication. */
export const WALL_POSTS_PREFIX = ['vk-wall'] as const;
