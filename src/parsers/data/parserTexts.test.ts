/*
 * Tests which kind of source an address is taken for, above all that look-alikes such as
 * `about.me` aren't Telegram.
 */
import { parserUrlHint } from './parserTexts';

const SITE = 'Сайт: нужен парсер на заказ, если его ещё не подключили';

test.each([
  ['HTTPS://T.ME/news', 'Telegram канал'],
  ['www.telegram.me/news', 'Telegram канал'],
  ['https://about.me/news', SITE],
  ['t.me', SITE],
  ['m.vk.com/news', 'VK группа'],
  ['  ', undefined],
])('%s is taken for: %s', (address, kind) => {
  expect(parserUrlHint(address)).toBe(kind);
});
