/** The tabs, from left to right. */
export const ROUTES = [
  { key: 'home', title: 'Le' },
  { key: 'garage', title: 'Гараж' },
  { key: 'feed', title: 'Лента' },
  { key: 'comments', title: 'Стена' },
  { key: 'settings', title: 'Ещё' },
] as const;

export type TabKey = (typeof ROUTES)[number]['key'];
