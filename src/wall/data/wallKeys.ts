import { WALL_POSTS_PREFIX } from '@/vk/wallPost';

type GroupId = string | null | undefined;

export const WALL_KEYS = {
  posts: (groupId: GroupId) => [...WALL_POSTS_PREFIX, groupId ?? ''] as const,
  /** Without `ids` the key matches all such queries of the community. */
  postsByIds: (groupId: GroupId, ...ids: string[]) =>
    ['vk-wall-by-ids', groupId ?? '', ...ids] as const,
  /** Short quotes of posts, shown where other records refer to them. */
  previews: (groupId: GroupId, ...ids: string[]) =>
    ['post-previews', groupId ?? '', ...ids] as const,
  reach: (groupId: GroupId, postId: number) => ['vk-wall-reach', groupId ?? '', postId] as const,
  deleteTimers: (groupId: GroupId) => ['vk-wall-delete-timers', groupId ?? ''] as const,
};
