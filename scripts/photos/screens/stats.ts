/*
 * Photographs the statistics of a community and the reach calculator. `open` leads to the
 * statistics, then come a period, a tab and perhaps a day or a story. Besides the demo account
 * there are two poorer ones, `little` and `none`, and every tab in `TABS` is photographed with
 * both. The calculator is reached by its own row, without `open`.
 */
import type { Page } from '@playwright/test';
import { TOWN } from '../../../service/demo/communities';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { demoStories } from '../../../service/demo/stories';
import { wallPost } from '../../../service/vk/wallRecords';
import { down, row, type Screen, scrollTo } from '../Screen';

const open = ['Ещё', 'Статистика'];

/** Presses a day in a chart; `share` is its position, from 0 (left) to 1. */
const day = (share: number) => async (page: Page) => {
  const chart = page.getByRole('slider').filter({ visible: true }).first();
  // A chart without a box counts as 0 wide, which puts the press at its left edge. With a width of
  // 320 and a share of 0.5 the press lands at 160.
  const { width = 0 } = (await chart.boundingBox()) ?? {};
  await chart.click({ position: { x: width * share, y: 100 } });
};

/**
 * Without `exact`, a name would also match a longer one that contains it.
 */
const tab = (name: string) => (page: Page) => page.getByRole('tab', { name, exact: true }).click();

/** Not the picture beside the title, which opens by itself. */
const story = (page: Page) => page.getByText('Закат сегодня смотрим с маяка').click();

/**
 * The position gives the number in the names: "Записи" is third, hence `stats-little-3` and
 * `stats-none-3`. Moving a tab renames its photos.
 */
const TABS = ['Охват', 'Посещаемость', 'Записи', 'Время', 'Истории'];

const none = { ...connectedAccount(), vk: { posts: [] }, vkStats: [] };

const post = wallPost({ id: 900, owner_id: -TOWN, text: 'Афиша', views: { count: 12 } });
/**
 * `vk_post_id` joins owner and post as VK writes them, and its 900 must equal the `id` of `post`,
 * which ties the garage's record to the post on the wall.
 */
const sent = { status: 'sent', target_group: String(TOWN), vk_post_id: `-${TOWN}_900` };
/**
 * Just enough for charts to draw: two days, with a reach of 0 on the first and 1 on the second,
 * one post and at most one story.
 */
const little = {
  ...connectedAccount(),
  vk: { posts: [post] },
  garage: [{ ...sent, post_text: post.text }],
  stories: demoStories().slice(0, 1),
  vkStats: ['2027-01-01', '2027-01-02'].map((period_from, index) => ({
    period_from,
    reach: { reach: index, sex: [{ value: 'f', count: 1 }], age: [{ value: '30-35', count: 1 }] },
    visitors: { visitors: 1, views: 2 },
  })),
};

export const statsScreens: Screen[] = [
  { name: 'stats', steps: [...open] },
  { name: 'stats-day', steps: [...open, '90 дней', day(0.5)] },
  { name: 'stats-members', steps: [...open, '30 дней', scrollTo('УЧАСТНИКИ')] },
  { name: 'stats-visitors', steps: [...open, '30 дней', tab('Посещаемость')] },
  { name: 'stats-audience', steps: [...open, tab('Посещаемость'), scrollTo('ГОРОДА')] },
  { name: 'stats-posts', steps: [...open, '30 дней', tab('Записи')] },
  { name: 'stats-time', steps: [...open, '90 дней', tab('Время')] },
  { name: 'stats-stories', steps: [...open, '30 дней', tab('Истории')] },
  { name: 'stats-story', steps: [...open, tab('Истории'), story] },
  ...TABS.flatMap((name, index) => [
    { name: `stats-little-${index + 1}`, data: little, steps: [...open, tab(name)] },
    { name: `stats-none-${index + 1}`, data: none, steps: [...open, tab(name)] },
  ]),
  { name: 'reach-calculator', steps: [row('Калькулятор охвата')] },
  { name: 'reach-calculator-factors', steps: [row('Калькулятор охвата'), scrollTo('Хорошая')] },
  { name: 'reach-calculator-result', steps: [row('Калькулятор охвата'), 'Клип', down] },
  {
    name: 'stats-not-allowed',
    data: connectedAccount({ vk_auth: { kind: 'vkid', name: 'Анна', community_stats: false } }),
    steps: [...open],
  },
];
