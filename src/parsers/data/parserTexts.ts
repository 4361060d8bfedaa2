/*
 * Words a parser's status and the kind of its source address; unknown statuses give undefined.
 */
import { VK_ALT_DOMAIN, VK_DOMAIN } from '@/core/vkHosts';

const STATUSES: Record<string, string | undefined> = {
  success: 'успешно',
  failed: 'ошибка',
  running: 'выполняется',
  idle: 'ожидает',
  skipped: 'новых постов нет',
};

export const parserStatusLabel = (status: string) => STATUSES[status];

/**
 * The word boundary keeps `about.me/news` out, and the slash makes a bare `t.me` fail: it names no
 * channel.
 */
export const isTelegramAddress = (address: string) =>
  /\b(?:t|telegram)\.me\//.test(address.toLowerCase());

/** Says which kind of source an address is taken for. */
export function parserUrlHint(text: string): string | undefined {
  const address = text.trim().toLowerCase();
  if (!address) return undefined;
  if (isTelegramAddress(address)) return 'Telegram канал';
  if (address.includes(VK_DOMAIN) || address.includes(VK_ALT_DOMAIN)) return 'VK группа';
  return 'Сайт: нужен парсер на заказ, если его ещё не подключили';
}
