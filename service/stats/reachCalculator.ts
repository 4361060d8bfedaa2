import type { z } from 'zod';
import { type CoefficientsConfigSchema, ReachCalculatorDataReadSchema } from '@/records/reach';
import { twoDigits } from '@/ui/format/formatNumber';
import type { Family } from '../family';
import { getSettings } from '../settings';
import { communityNumber, getVk } from '../vk/getVk';
import { getReach } from '../vk/methods/wall';
import type { KeptPost } from '../vk/vkRecords';
import type { Account } from '../world';

const DAY_SECONDS = 86_400;

const entry = (key: string, value: number, label: string) => ({ key, value, label });

const coefficients: z.input<typeof CoefficientsConfigSchema> = {
  version: '2026-11',
  format_multipliers: {
    text: { value: 1, label: 'Текст' },
    photo: { value: 1, label: 'Фото' },
    carousel: { value: 1.15, label: 'Карусель' },
    poll: { value: 1.1, label: 'Опрос' },
    video: { value: 1.25, label: 'Видео' },
    clip: { value: 2, label: 'Клип' },
    repost: { value: 0.6, label: 'Репост' },
  },
  trend_multipliers: [
    entry('growing', 1.15, 'Растёт'),
    entry('stable', 1, 'Стабильный'),
    entry('falling', 0.85, 'Падает'),
  ],
  regularity_multipliers: [
    entry('normal', 1, '2–4 в день'),
    entry('daily', 0.95, '1 в день'),
    entry('often', 0.9, 'Больше 5 в день'),
    entry('rare', 0.75, 'Редко'),
  ],
  reputation_multipliers: [
    entry('good', 1.1, 'Хорошая'),
    entry('normal', 1, 'Обычная'),
    entry('bad', 0.7, 'Плохая'),
  ],
  penalties: {
    rest_weight: 0.5,
    max_total: 0.7,
    items: [
      entry('external_links', 0.3, 'Внешние ссылки'),
      entry('stop_words', 0.2, 'Коммерческие слова'),
      entry('caps_emoji_spam', 0.15, 'КАПС или много эмодзи'),
      entry('hashtag_spam', 0.1, 'Больше 3 хештегов'),
      entry('wall_of_text', 0.1, 'Длинный текст без абзацев'),
      entry('clickbait', 0.25, 'Кликбейт в первой строке'),
    ],
  },
  bonuses: {
    max_total: 0.35,
    items: [
      entry('poll_attached', 0.1, 'Опрос в посте'),
      entry('cta_question', 0.05, 'Вопрос или призыв в конце'),
      entry('comment_replies', 0.1, 'Ответы на комментарии'),
      entry('stories_clips', 0.1, 'Истории и клипы каждую неделю'),
      entry('manual_seeding', 0.15, 'Лайки друзей в первый час'),
    ],
  },
  time_multipliers: {
    text: [
      0.55, 0.5, 0.45, 0.45, 0.5, 0.6, 0.75, 0.85, 0.95, 1, 1, 1, 1.05, 1.05, 1, 1, 1, 1.05, 1.1,
      1.2, 1.25, 1.2, 1, 0.75,
    ],
    video: [
      0.6, 0.5, 0.45, 0.45, 0.45, 0.55, 0.65, 0.75, 0.8, 0.85, 0.9, 0.9, 1, 1, 0.95, 0.95, 1, 1.05,
      1.15, 1.2, 1.3, 1.3, 1.1, 0.85,
    ],
  },
  time_labels: Array.from({ length: 24 }, (_, hour) => `${twoDigits(hour)}:00`),
  range_defaults: { pessimistic: 0.7, optimistic: 1.4 },
};

/** What the reach forecast is computed from: the coefficients, and figures of a community's last ten posts. */
export const reachCalculator: Family = (app) => {
  app.get('/reach-calculator/data', (c) => {
    const { account } = c.var;
    const { groups } = getSettings(account);
    const asked = c.req.query('group_id');
    const communities = (asked ? [asked] : groups.map(({ group_id }) => group_id)).map(
      (group_id) => communityNumber(account, group_id) ?? 0,
    );
    const auto_data = describeCommunities(account, communities);
    return c.json(ReachCalculatorDataReadSchema.parse({ coefficients, auto_data, groups }));
  });
};

function describeCommunities(account: Account, communities: number[]) {
  const posts = getVk(account)
    .posts.filter(({ owner_id }) => communities.includes(-owner_id))
    .sort((a, b) => b.date - a.date)
    .flatMap((post) => (getReach(post) ? [{ post, reach: getReachTotal(post) }] : []))
    .slice(0, 10);
  const [newest, oldest] = [posts[0]?.post, posts.at(-1)?.post];
  if (!newest || !oldest) return {};

  const reaches = posts.map(({ reach }) => reach);
  const half = Math.ceil(reaches.length / 2);
  const growth = average(reaches.slice(0, half)) / (average(reaches.slice(half)) || 1);
  const days = Math.max(1, (newest.date - oldest.date) / DAY_SECONDS);
  const perDay = posts.length / days;
  const hidden = posts.map(({ post }) => getReach(post)?.hide ?? 0);
  const hide_rate = average(hidden) / (average(reaches) || 1);
  return {
    base_reach: Math.round(average(reaches)),
    trend_key: growth > 1.1 ? 'growing' : growth < 0.9 ? 'falling' : 'stable',
    regularity_key: perDay > 5 ? 'often' : perDay >= 2 ? 'normal' : perDay > 0.7 ? 'daily' : 'rare',
    reputation_key: hide_rate > 0.005 ? 'bad' : hide_rate < 0.0005 ? 'good' : 'normal',
    avg_posts_per_day: perDay,
    hide_rate,
    last_10_reaches: reaches.reverse(),
  };
}

const getReachTotal = (post: KeptPost) => getReach(post)?.reach_total ?? 0;

const average = (values: number[]) =>
  values.reduce((total, value) => total + value, 0) / Math.max(1, values.length);
