/*
 * Checks the plain source line built from a post's address, name and templates, and the return of
 * links to a line that was reworded.
 */
import { buildSourceLine, linkSourceLine } from './buildSourceLine';

const post = 'https://vk.com/wall-1_2';

// The name with `$&` must come out unchanged, although `replace` reads that as a pattern in a
// plain string. A blank name falls back to the address, and only the first `{group}` is filled.
test.each([
  [{ sourceUrl: post, sourceGroupName: 'Афиша $& города' }, 'Источник: Афиша $& города'],
  [{ sourceUrl: post, sourceGroupName: '  ' }, `Источник: ${post}`],
  [{ sourceUrl: post }, `Источник: ${post}`],
  [{ sourceUrl: 'https://Example.com/a' }, 'Источник: https://Example.com/a'],
  [
    { sourceUrl: 'https://user:1@xn--d1acufc.xn--p1ai:8080/a?b=1#c' },
    'Источник: https://домен.рф:8080/a?b=1#c',
  ],
  [
    { sourceUrl: post, sourceGroupName: 'Имя', vkSourceTemplate: '{author_name} {group} {group}' },
    'Имя Имя {group}',
  ],
  [{ sourceUrl: 'https://a.ru', sourceTemplate: '' }, ''],
  [{ sourceUrl: 'https://a.ru', sourceTemplate: '[{url}|сайт] и []' }, 'сайт и []'],
])('%j', (source, line) => {
  expect(buildSourceLine(source)).toBe(line);
});

const town = 'Город $& у моря';
const link = `[${post}|${town}]`;

// `null` means that the line must stay as it is. In the third case only the last mention is
// linked: the first continues as a longer word and the second belongs to an address.
test.each([
  [`По материалам: ${town}`, `По материалам: ${link}`],
  [`По материалам: ${link}`, null],
  [`${town}ков, vk.com/${town}: ${town}`, `${town}ков, vk.com/${town}: ${link}`],
  ['По материалам соседей', null],
  ['', null],
])('a reworded line keeps its link: %j', (line, linked) => {
  expect(linkSourceLine(line, { sourceUrl: post, sourceGroupName: town })).toBe(linked ?? line);
});
