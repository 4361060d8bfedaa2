import { BirthdayConfigSchema } from '@/records/settings/birthday';
import { addRun, greet, setGreetings } from '../vk/birthday';
import type { Account } from '../world';
import { TOWN } from './communities';

const DAY_MS = 86_400_000;

/** The demo account's town greets its people every day; not all went well. */
export function demoGreetings(account: Account) {
  const text = 'С днём рождения, соседи! Пусть море будет тёплым, а чайки вежливыми 🎂';
  const config = BirthdayConfigSchema.parse({ enabled: true, post_time: '10:00', text });
  const today = Math.floor(Date.now() / DAY_MS) * DAY_MS;
  const before = (days: number) => new Date(today - days * DAY_MS).toISOString().slice(0, 10);
  const on = (days: number) => ({ covered_start: before(days), covered_end: before(days) });

  addRun(account, TOWN, { ...on(5), status: 'empty' });
  const error = 'ВКонтакте не ответил';
  addRun(account, TOWN, { ...on(4), status: 'error', attempts: 3, error });
  for (const days of [3, 2, 1]) {
    const day = today - days * DAY_MS;
    greet(account, TOWN, config, [day, day], new Date(day).setHours(10, 0, 0, 0) / 1000);
  }
  setGreetings(account, String(TOWN), config);
}
