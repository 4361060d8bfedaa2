import type { StopWordRule } from '@/records/settings/guard';
import {
  ALLOWED_DOMAINS_MAX,
  addDomains,
  addPatterns,
  patternValid,
  STOP_WORDS_MAX,
  VK_DOMAIN_REASON,
} from './ruleLists';

const words = (...patterns: string[]): StopWordRule[] =>
  patterns.map((pattern) => ({ pattern, action: null }));
const getPatterns = (rules: readonly StopWordRule[]) => rules.map(({ pattern }) => pattern);

test.each([
  ['123', null],
  ['**ставк**', null],
  ['*', 'В шаблоне нужны буквы'],
  ['к*', 'Со звёздочкой — не меньше трёх букв'],
  ['12*', 'Со звёздочкой — не меньше трёх букв'],
  ['*а*б*в', 'Не больше двух звёздочек'],
])('the stop word %s: %s', (pattern, reason) => {
  expect(patternValid(pattern)).toBe(reason);
});

const long = 'я'.repeat(63);

test.each([
  ['one word three times', [], 'казино, Казино\nказино', ['казино'], 2, []],
  ['ё and е', ['ёлка'], 'Елка', ['ёлка'], 1, []],
  ['blanks inside a phrase', [], 'ставки  онлайн, ставки онлайн', ['ставки  онлайн'], 1, []],
  [
    'what can’t be taken stays in the field',
    [],
    'казино, *, м*, ставки',
    ['казино', 'ставки'],
    0,
    ['*', 'м*'],
  ],
  ['too long, cut before an emoji’s second half', [], `${long}🎰`, [long], 0, []],
])('%s', (_what, before, text, after, duplicates, left) => {
  const added = addPatterns(words(...before), text);
  expect(getPatterns(added.rules)).toEqual(after);
  expect(added).toMatchObject({ duplicates, left, overflow: false });
});

test('a full list tells what is there already and what is wrong, and leaves the rest in the field', () => {
  const others = Array.from({ length: STOP_WORDS_MAX - 1 }, (_, index) => `слово ${index}`);
  // An equal word, stored by another device, takes room too.
  const full = words('СЛОВО 8', ...others);
  expect(addPatterns(full, 'Слово 7, *, новое, ещё одно')).toEqual({
    rules: full,
    duplicates: 1,
    overflow: true,
    invalid: [{ value: '*', reason: 'В шаблоне нужны буквы' }],
    left: ['*', 'новое', 'ещё одно'],
  });
  const sites = Array.from({ length: ALLOWED_DOMAINS_MAX }, (_, index) => `site${index}.ru`);
  expect(addDomains(sites, 'site3.ru, new.ru')).toMatchObject({
    domains: sites,
    duplicates: 1,
    left: ['new.ru'],
  });
});

test.each([
  ['https://user:key@www.Example.com:8080/path?a=1#top', 'example.com'],
  ['пример.рф/страница', 'пример.рф'],
  ['news.example.com.', 'news.example.com'],
  ['example', 'Непохоже на адрес сайта: example'],
  ['два слова.ру', 'Непохоже на адрес сайта: два слова.ру'],
  ['https://m.vk.com/durov', VK_DOMAIN_REASON],
  ['www.vk.ru', VK_DOMAIN_REASON],
  ['vk.com.example.com', 'vk.com.example.com'],
])('the site %s: %s', (text, result) => {
  const { domains, invalid } = addDomains([], text);
  expect(domains[0] ?? invalid[0]?.reason).toBe(result);
});
