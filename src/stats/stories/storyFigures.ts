import type { Story, StoryStat } from '@/records/posts/story';

/** VK counts only some things of a story. */
export const statValue = ({ count, state }: StoryStat): string =>
  state === 'on' && count !== null ? String(count) : '—';

export const storyTitle = ({ title }: Pick<Story, 'title'>) => title || 'Без заголовка';
