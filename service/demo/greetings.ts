/*
 * Gives TOWN a history of five daily birthday runs, one empty, one failed and three greeted, then
 * makes the greeting posts look read and stores the config. The runs are added from the oldest to
 * the latest, and the same text serves as the greeting and as the mark by which its posts are
 * found afterwards.
 */
import { BirthdayConfigSchema } from '@/records/settings/birthday';
import { addRun, greet, setGreetings } from '../vk/birthday';
import { getVk } from '../vk/getVk';
import type { Account } from '../world';
import { TOWN } from './communities';

const HOUR_MS = 3_600_000;
const DAY_MS = 24 * HOUR_MS;

/** The demo account's town greets its people every day; not all went well. */
export function demoGreetings(account: Account) {
  const text = 'С днём рождения, соседи! Пусть море будет тёплым, а чайки вежливыми 🎂';
  const config = BirthdayConfigSchema.parse({ enabled: true, post_time: '10:00', text });
  // Shifts the clock by the zone offset, so that UTC arithmetic on the result yields local
  // calendar days.
  const localTime = Date.now() - new Date().getTimezoneOffset() * 60_000;
  // The latest day whose 10:00 has passed, as midnight. Taking off ten hours first makes 09:30 on
  // the 5th count as the 4th, while 10:00 on the 5th gives the 5th. The hour must agree with
  // post_time.
  const lastDay = Math.floor((localTime - 10 * HOUR_MS) / DAY_MS) * DAY_MS;
  const before = (days: number) => new Date(lastDay - days * DAY_MS).toISOString().slice(0, 10);
  const on = (days: number) => ({ covered_start: before(days), covered_end: before(days) });

  addRun(account, TOWN, { ...on(4), status: 'empty' });
  const error = 'ВКонтакте не ответил';
  addRun(account, TOWN, { ...on(3), status: 'error', attempts: 3, error });
  for (const days of [2, 1, 0]) {
    const day = lastDay - days * DAY_MS;
    greet(account, TOWN, config, [day, day], new Date(day).setHours(10, 0, 0, 0) / 1000);
  }
  // Has to follow the greet calls, as it looks for posts that begin with the greeting. Views
  // depend on the index and range from 640 to 1180; likes are a twentieth: index 3 gives 910 views
  // and 46 likes.
  for (const [index, post] of getVk(account).posts.entries()) {
    if (!post.text.startsWith(text)) continue;
    const count = 640 + (index % 7) * 90;
    post.views = { count };
    post.likes = { ...post.likes, count: Math.round(count / 20) };
  }
  setGreetings(account, String(TOWN), config);
}
