import { type Family, refuse } from '../family';
import { type Random, seededRandom } from '../pictures/random';
import { getSettings } from '../settings';
import { communityNumber } from '../vk/getVk';
import { perAccount } from '../world';

const DAY = 86_400_000;

const AGES = {
  '12-18': 4,
  '18-21': 9,
  '21-24': 13,
  '24-27': 16,
  '27-30': 14,
  '30-35': 19,
  '35-45': 15,
  '45-100': 10,
};

/** By VK's ids. */
const CITIES = {
  Светлогорск: [61, 34],
  Калининград: [10, 21],
  Москва: [1, 12],
  'Санкт-Петербург': [2, 9],
  Зеленоградск: [4521, 6],
  Минск: [282, 4],
  Балтийск: [1057, 3],
  'Нижний Новгород': [95, 2],
} as const;

const COUNTRIES = {
  Россия: [1, 91],
  Беларусь: [3, 5],
  Казахстан: [4, 3],
  Германия: [65, 1],
} as const;

/** An account of a test or a photograph may bring the days itself. */
const ownDays = perAccount(({ data }) => (data.vkStats ?? null) as object[] | null);

/** VK's daily statistics of a community, newest first. */
export const vkStats: Family = (app) => {
  app.get('/vk/stats/fresh/:group', (c) => {
    const { account } = c.var;
    const community = communityNumber(account, c.req.param('group'));
    if (!getSettings(account).vk_token || !community) refuse(409, { code: 'stats_unavailable' });
    const own = ownDays(account);
    if (own) return c.json(own);
    const days = Number(c.req.query('days') ?? 7);
    return c.json(
      Array.from({ length: days }, (_, ago) => countDay(community, Date.now() - ago * DAY)),
    );
  });
};

export function countDay(community: number, time: number) {
  const period_from = new Date(time).toISOString().slice(0, 10);
  const random = seededRandom(`${community}${period_from}`);
  const isWeekend = [0, 6].includes(new Date(time).getUTCDay());
  const count = (most: number) => Math.round(random.between(0.45, isWeekend ? 1 : 0.75) * most);
  const part = (whole: number, least: number, most: number) =>
    Math.round(whole * random.between(least, most));
  const reach = count(4000);
  const views = count(1500);
  const female = part(reach, 0.55, 0.65);
  const places = (shares: Record<string, readonly [value: number, percent: number]>) =>
    Object.entries(shares).map(([name, [value, percent]]) => ({
      name,
      value,
      count: countAround(random, reach, percent),
    }));
  return {
    period_from,
    reach: {
      reach,
      reach_subscribers: part(reach, 0.6, 0.75),
      mobile_reach: part(reach, 0.8, 0.9),
      sex: [
        { value: 'f', count: female },
        { value: 'm', count: reach - female },
      ],
      age: Object.entries(AGES).map(([value, percent]) => ({
        value,
        count: countAround(random, reach, percent),
      })),
      cities: places(CITIES),
      countries: places(COUNTRIES),
    },
    visitors: { visitors: part(views, 0.3, 0.5), views, mobile_views: part(views, 0.7, 0.9) },
    activity: {
      likes: count(200),
      comments: count(40),
      reposts: count(20),
      subscribed: count(24),
      unsubscribed: count(9),
    },
  };
}

const countAround = ({ between }: Random, whole: number, percent: number) =>
  Math.round((whole * percent * between(0.8, 1.2)) / 100);
