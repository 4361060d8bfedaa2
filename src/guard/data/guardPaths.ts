export const guardBase = (gid: string) => `/vk/comment-guard/${encodeURIComponent(gid)}`;

/** The query key prefix of everything that belongs to one community's guard. */
export const GROUP_KEY = (gid: string) => ['commentGuard', gid] as const;

export const GUARD_KEY = (gid: string, part: 'config' | 'banned' | 'events') =>
  [...GROUP_KEY(gid), part] as const;
