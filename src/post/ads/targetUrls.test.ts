import { extractTargetUrls, normalizeTargetUrl } from './targetUrls';

test.each<[text: string, found: string[]]>([
  ['Сайт «https://example.com/a», звоните', ['https://example.com/a']],
  ['(https://example.com/a) [http://b.ru]', ['https://example.com/a', 'http://b.ru']],
  [
    '[https://example.com/club|Наш клуб] и [shop.ru/a|магазин]',
    ['https://example.com/club', 'https://shop.ru/a'],
  ],
  ['сначала b.ru, потом HTTPS://A.uk/x', ['HTTPS://A.uk/x', 'https://b.ru']],
  ['пишите на me@example.com или ftp://example.com', []],
  ['заходитеexample.com, но не _example.com', ['https://example.com']],
  ['site.ru.xyz и site.xyz, site.rus', ['https://site.ru']],
  ['«my-shop.online/sale?a=1»! И Shop.RU.', ['https://my-shop.online/sale?a=1', 'https://Shop.RU']],
  ['https://a.ru a.ru, http://b.ru b.ru', ['https://a.ru', 'http://b.ru', 'https://b.ru']],
  ['https://a.ru/?go=b.ru', ['https://a.ru/?go=b.ru']],
  ['👉https://a.ru/b🔥', ['https://a.ru/b']],
  ['Скидка 2.5 раза. Доставка т.е. даром', []],
])('%s', (text, found) => expect(extractTargetUrls(text)).toEqual(found));

test.each([
  [' example.com/a, ', 'https://example.com/a'],
  ['HTTP://Example.com', 'HTTP://Example.com'],
  ['слово', 'https://слово'],
  [' ?!» ', ''],
])('typed %j becomes %j', (typed, address) => expect(normalizeTargetUrl(typed)).toBe(address));
