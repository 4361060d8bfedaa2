import type { z } from 'zod';
import type { ParserConfigSchema } from '@/records/parsers';
import { KITCHEN, TOWN } from './communities';

const hoursAgo = (hours: number) => new Date(Date.now() - hours * 3_600_000).toISOString();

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
    cron: '*/30 9-18 * * 1-5',
    default_groups: [String(TOWN)],
    last_run: hoursAgo(2),
    last_status: 'success',
  },
  {
    // Delivered by the parser store.
    name: 'Новости приюта «Хвостик»',
    parser_type: 'site',
    source_url: 'https://hvostik.example.com/news',
    cron: '0 9 * * *',
    default_groups: [String(TOWN)],
    last_run: hoursAgo(9),
    last_status: 'success',
  },
  {
    name: 'Афиша театра',
    parser_type: 'site',
    is_snapshot: true,
    source_url: 'https://theatre.example.com/afisha',
    cron: '0 9 * * *',
    default_groups: [String(TOWN), String(KITCHEN)],
    last_run: hoursAgo(9),
    last_status: 'skipped',
  },
  {
    name: 'Канал рыбаков',
    parser_type: 'telegram_channel',
    source_url: 'https://t.me/closed_fishing',
    cron: '0 * * * *',
    is_active: false,
    default_groups: [String(TOWN)],
    last_run: hoursAgo(30),
    last_status: 'failed',
  },
];
