import type { PostReachStats } from '@/records/vk/vk';

type Counter = 'comments' | 'likes' | 'reposts';
type ReachMetric = keyof Pick<
  PostReachStats,
  'reach_total' | 'hide' | 'links' | 'to_group' | 'join_group'
>;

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
  /** Sorts by this counter of the post itself. */
  counter?: Counter;
  /** Sorts by this number of the post's reach statistics, which are loaded separately. */
  metric?: ReachMetric;
};

export const SORT_OPTIONS: readonly Sort[] = [
  { key: 'new', label: 'Новые' },
  { key: 'reach', label: 'Охват', metric: 'reach_total' },
  { key: 'hides', label: 'Скрытия', metric: 'hide' },
  { key: 'links', label: 'Переходы по ссылке', metric: 'links' },
  { key: 'comments', label: 'Комменты', counter: 'comments' },
  { key: 'likes', label: 'Лайки', counter: 'likes' },
  { key: 'reposts', label: 'Репосты', counter: 'reposts' },
  { key: 'to_group', label: 'Переходы в группу', metric: 'to_group' },
  { key: 'joins', label: 'Вступления', metric: 'join_group' },
  { key: 'delete_timer', label: 'Удалятся по таймеру' },
];

export const getSort = (mode: SortMode) => SORT_OPTIONS.find(({ key }) => key === mode) as Sort;

/** Whether it ranks the posts of a period by a number. */
export const isMetricSort = (mode: SortMode) => mode !== 'new' && mode !== 'delete_timer';

/** Red for the posts that a timer will delete. */
export const getSortTone = (mode: SortMode) => (mode === 'delete_timer' ? 'err' : 'accent');

export const PERIOD_OPTIONS = [
  { days: 1, label: '1 день' },
  { days: 3, label: '3 дня' },
  { days: 7, label: '7 дней' },
  { days: 31, label: '31 день' },
] as const;

export type PeriodDays = (typeof PERIOD_OPTIONS)[number]['days'];
