/** Begins the key of every community's wall: marking it stale loads them anew after a publication. */
export const WALL_POSTS_PREFIX = ['vk-wall'] as const;
