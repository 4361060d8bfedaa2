/*
 * Lists sample parsers of several types, some not yet run and others with a last run that
 * succeeded, was skipped or failed. For those that have run, lastAt works out a past moment that
 * fits the cron line beside it, so the two should be changed together.
 */
import type { z } from 'zod';
import type { ParserConfigSchema } from '@/records/parsers';
import { KITCHEN, TOWN } from './communities';

/** The last time at which the clock showed this minute, and hour if there is one. */
function lastAt(minute: number, hour?: number) {
  const time = new Date();
  // Three seconds past the minute, as if the run had taken a moment to finish.
  time.setMinutes(minute, 3, 0);
  // Tested against undefined because hour 0, midnight, is a valid value.
  if (hour !== undefined) time.setHours(hour);
  // A moment still ahead is moved back by one period, an hour or a day. At 08:20, lastAt(0, 9)
  // first gives 09:00:03 today and then the same time yesterday; at 10:00 it stays today. Going
  // below hour 0 carries into the previous day.
  if (time.getTime() > Date.now()) time.setHours(time.getHours() - (hour === undefined ? 1 : 24));
  return time.toISOString();
}

/** Of each kind, in the states that they can be in. */
export const demoParsers = (): z.input<typeof ParserConfigSchema>[] => [
  { name: 'Закаты', parser_type: 'vk_search', keyword: 'закат' },
  { name: 'Рецепты', parser_type: 'vk_search', keyword: 'рецепт' },
  {
    name: 'Побережье сегодня',
    parser_type: 'vk_wall',
    source_url: 'https://vk.com/poberezhie',
  },
  {
    name: 'Новости города',
    parser_type: 'site',
    source_url: 'https://news.example.com/city',
    cron: '*/30 * * * *',
    default_groups: [String(TOWN)],
    last_run: lastAt(new Date().getMinutes() < 30 ? 0 : 30),
    last_status: 'success',
  },
  {
    // Delivered by the parser store.
    name: 'Новости приюта «Хвостик»',
    parser_type: 'site',
    source_url: 'https://hvostik.example.com/news',
    cron: '0 9 * * *',
    default_groups: [String(TOWN)],
    last_run: lastAt(0, 9),
    last_status: 'success',
  },
  {
    name: 'Афиша театра',
    parser_type: 'site',
    is_snapshot: true,
    source_url: 'https://theatre.example.com/afisha',
    cron: '0 9 * * *',
    default_groups: [String(TOWN), String(KITCHEN)],
    last_run: lastAt(0, 9),
    last_status: 'skipped',
  },
  {
    name: 'Канал рыбаков',
    parser_type: 'telegram_channel',
    source_url: 'https://t.me/closed_fishing',
    cron: '0 * * * *',
    is_active: false,
    default_groups: [String(TOWN)],
    last_run: lastAt(0, 6),
    last_status: 'failed',
  },
];
