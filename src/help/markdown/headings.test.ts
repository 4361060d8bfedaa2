import { headingText, isAnchorHeading } from '@/help/markdown/headings';
import { parseMarkdown } from '@/help/markdown/parseMarkdown';

test.each([
  ['Маркировка  рекламы «ОРД».', 'Маркировка рекламы ОРД', true],
  ['**Ключ** `сообщества`:', 'Ключ сообщества', true],
  ['Пост — история', 'пост - история', true],
  ['Расписание…', 'Расписание...', true],
  ['Расписание…', 'Расписание', false],
  ['Куда: пост, история', 'Куда пост история', false],
  ['Расписание', '', false],
])('heading "%s" answers "%s": %s', (heading, anchor, expected) => {
  expect(isAnchorHeading(headingText(parseMarkdown(`## ${heading}`)[0]), anchor)).toBe(expected);
});
