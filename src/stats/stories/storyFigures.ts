import type { Story, StoryStat } from '@/records/posts/story';

/** VK switches off the counters that it doesn't keep for a story. */
export const statValue = ({ count, state }: StoryStat): string =>
  state === 'on' && count !== null ? String(count) : '—';

export const getStoryTitle = ({ title }: Pick<Story, 'title'>) => title || 'Без заголовка';
