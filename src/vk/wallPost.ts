import type { WallPost } from '@/records/vk/vk';

export type PostRef = { owner_id: number; id: number };

/** Names a post among all walls: numbers repeat from wall to wall. */
export const postKey = ({ owner_id, id }: PostRef) => `${owner_id}_${id}`;

export const areCommentsClosed = ({ comments_disabled, comments }: WallPost) =>
  comments_disabled === 1 || comments.can_open === 1;

/** Begins the key of every community's wall: marking it stale loads them anew after a publication. */
export const WALL_POSTS_PREFIX = ['vk-wall'] as const;
