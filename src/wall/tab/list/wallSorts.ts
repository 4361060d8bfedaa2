import type { PostReach } from '@/records/vk/vk';

type Counter = 'comments' | 'likes' | 'reposts';
type Figure = keyof Pick<PostReach, 'reach_total' | 'hide' | 'links' | 'to_group' | 'join_group'>;

export type SortMode =
  | 'new'
  | 'reach'
  | 'hides'
  | 'links'
  | 'comments'
  | 'likes'
  | 'reposts'
  | 'to_group'
  | 'joins'
  | 'delete_timer';

type Sort = {
  key: SortMode;
  label: string;
  /** The post's own count that it goes by. */
  counter?: Counter;
  /** The figure that VK tells separately. */
  figure?: Figure;
};

export const SORT_OPTIONS: readonly Sort[] = [
  { key: 'new', label: 'Новые' },
  { key: 'reach', label: 'Охват', figure: 'reach_total' },
  { key: 'hides', label: 'Скрытия', figure: 'hide' },
  { key: 'links', label: 'Переходы по ссылке', figure: 'links' },
  { key: 'comments', label: 'Комменты', counter: 'comments' },
  { key: 'likes', label: 'Лайки', counter: 'likes' },
  { key: 'reposts', label: 'Репосты', counter: 'reposts' },
  { key: 'to_group', label: 'Переходы в группу', figure: 'to_group' },
  { key: 'joins', label: 'Вступления', figure: 'join_group' },
  { key: 'delete_timer', label: 'Удалятся по таймеру' },
];

export const sortOf = (mode: SortMode) => SORT_OPTIONS.find(({ key }) => key === mode) as Sort;

/** Whether the posts of a period are ordered by how they did. */
export const isMetricSort = (mode: SortMode) => mode !== 'new' && mode !== 'delete_timer';

/** Red for posts that will be gone. */
export const sortToneOf = (mode: SortMode) => (mode === 'delete_timer' ? 'err' : 'accent');

export const PERIOD_OPTIONS = [
  { days: 1, label: '1 день' },
  { days: 3, label: '3 дня' },
  { days: 7, label: '7 дней' },
  { days: 31, label: '31 день' },
] as const;

export type PeriodDays = (typeof PERIOD_OPTIONS)[number]['days'];
