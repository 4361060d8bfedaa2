export const guardBase = (gid: string) => `/vk/comment-guard/${encodeURIComponent(gid)}`;

/** Begins the keys of all that the guard has of one community. */
export const GROUP_KEY = (gid: string) => ['commentGuard', gid] as const;

export const GUARD_KEY = (gid: string, part: 'config' | 'banned' | 'events') =>
  [...GROUP_KEY(gid), part] as const;
