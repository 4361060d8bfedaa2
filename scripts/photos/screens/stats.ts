import type { Page } from '@playwright/test';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { type Screen, scrollTo } from '../Screen';

const open = ['Ещё', 'Статистика'];

/** Presses a day in a chart; `share` is its position, from 0 (left) to 1. */
const day = (share: number) => async (page: Page) => {
  const chart = page.getByRole('slider').filter({ visible: true }).first();
  const { width = 0 } = (await chart.boundingBox()) ?? {};
  await chart.click({ position: { x: width * share, y: 100 } });
};

const tab = (name: string) => (page: Page) => page.getByRole('tab', { name, exact: true }).click();

const none = { ...connectedAccount(), vk: { posts: [] } };

export const statsScreens: Screen[] = [
  { name: 'stats', steps: [...open] },
  { name: 'stats-day', steps: [...open, '90 дней', day(0.5)] },
  { name: 'stats-members', steps: [...open, '30 дней', scrollTo('УЧАСТНИКИ')] },
  { name: 'stats-visitors', steps: [...open, '30 дней', tab('Посещаемость')] },
  { name: 'stats-audience', steps: [...open, tab('Посещаемость'), scrollTo('ГОРОДА')] },
  { name: 'stats-posts', steps: [...open, '30 дней', tab('Записи')] },
  { name: 'stats-time', steps: [...open, '90 дней', tab('Время')] },
  { name: 'stats-stories', steps: [...open, '30 дней', tab('Истории')] },
  {
    name: 'stats-story',
    steps: [...open, tab('Истории'), 'Закат сегодня в 21:14'],
  },
  { name: 'stats-none', data: none, steps: [...open, tab('Записи')] },
  { name: 'stats-none-time', data: none, steps: [...open, tab('Время')] },
  { name: 'stats-none-stories', data: none, steps: [...open, tab('Истории')] },
  {
    name: 'stats-not-allowed',
    data: connectedAccount({ vk_auth: { kind: 'vkid', name: 'Анна', community_stats: false } }),
    steps: [...open],
  },
];
