/*
 * Checks the post analysis with tables of sample posts and what must come of them. The text table
 * compares the joined evidence, so a wrong count, plural form or order fails as well as a missed
 * rule. Further tables cover the format drawn from attachments and the signs of a question to
 * readers. A last test fixes the clock to check the choice between timer and present hour.
 */
import type { PostAttachment } from '@/records/posts/postFields';
import { analyzePost, analyzeText, detectBonuses, detectFormat, extractHour } from './analyzePost';

const letters = (count: number) => 'я'.repeat(count);

// Several rows sit on the edge of a limit. An emoji here takes two UTF-16 units, so 52 letters and
// 4 emoji are 60 long, and 4 × 15 is not above 60; with 51 letters the length is 59 and the check
// fires. Likewise 299 + 1 + 300 characters make 600, which asks for two line breaks, while 599
// asks for one.
test.each([
  ['', ''],
  [' \n', ''],
  ['Читайте https://example.com и HTTP://сайт.рф/a', 'Найдено: 2 внешн. ссылки'],
  [
    'https://vk.com/wall-1_2 https://m.vk.com https://vk.cc/abc [https://vk.ru|ВКонтакте] https://vk.com🔥',
    '',
  ],
  ['https://notvk.com', 'Найдено: 1 внешн. ссылка'],
  ['example.com без схемы', ''],
  ['Сцена у моря, магазинный ряд, цена_1', ''],
  ['Цена: 300', 'Стоп-слова: цена'],
  ['«Скидка»! Бесплатно, доставка, акция', 'Стоп-слова: скидка, акция, доставка'],
  ['интернет-магазин', 'Стоп-слова: магазин, интернет-магазин'],
  ['#раз #два #три', ''],
  ['#раз #два #три #four_4', '4 хештега (макс. 3)'],
  [letters(20).toUpperCase(), ''],
  [letters(21).toUpperCase(), 'КАПС: 100%'],
  [`${letters(56)}🎉🎉`, ''],
  [`${letters(52)}🎉🎉🎉🎉`, ''],
  [`${letters(51)}🎉🎉🎉🎉`, 'Эмодзи: 4 шт.'],
  [`${letters(299)}\n${letters(299)}`, ''],
  [`${letters(299)}\n${letters(300)}`, 'Нет абзацев в длинном тексте'],
])('what lowers the reach of %j', (text, evidence) => {
  const { penalties, details } = analyzeText(text);
  const found = details.filter(({ detected }) => detected);
  expect(found.map((detail) => detail.evidence).join('; ')).toBe(evidence);
  // The keys must come in the order of the details, since toEqual compares arrays by position.
  expect(penalties).toEqual(found.map(({ key }) => key));
});

const photo: PostAttachment = { type: 'photo' };
/**
 * A null duration must not make a clip, though in JavaScript null < 60 is true.
 */
const video = (duration?: number): PostAttachment => ({ type: 'video', duration });
const poll: PostAttachment = { type: 'poll' };

test.each<[string, PostAttachment[], string?]>([
  ['text', [{ type: 'doc' }, { type: 'market' }], ''],
  ['photo', [photo]],
  ['carousel', [photo, photo]],
  ['poll', [photo, photo, poll]],
  ['video', [poll, video(60), video(), video(null as never)]],
  ['clip', [video(60), video(59)]],
  ['repost', [video(59)], 'https://vk.com/wall-1_2'],
])('format %s', (formatKey, attachments, sourceUrl = '') => {
  const isVideoFormat = ['video', 'clip'].includes(formatKey);
  expect(detectFormat(attachments, sourceUrl)).toEqual({ formatKey, isVideoFormat });
});

// "Мы за! А вы?!" ends with an exclamation mark, so it passes by its phrase and not by the final
// question mark.
test.each([
  ['Идём? \n', [], ['cta_question']],
  ['А\u00A0вы пойдёте', [], ['cta_question']],
  ['Напишите нам', [poll], ['poll_attached', 'cta_question']],
  ['Идём? Идём.', [], []],
  ['Открыта выставка', [], []],
  ['Проголосуйте за парк', [], ['cta_question']],
  ['Афиша, а выставка завтра', [], []],
  ['Мы за! А вы?!', [], ['cta_question']],
  ['', [poll], ['poll_attached']],
])('what raises the reach of %j', (text, attachments, bonuses) => {
  expect(detectBonuses(attachments, text)).toEqual(bonuses);
});

test('the hour is that of the timer, or else the present one', () => {
  // Built from local parts and read back as a local hour, so the expected 15 doesn't depend on the
  // machine's time zone.
  jest.useFakeTimers({ now: new Date(2027, 0, 1, 15, 30) });
  expect(extractHour('08:30', true)).toBe(8);
  // 24 is out of range and an empty time parses to NaN, which fails both comparisons; either way
  // the clock decides.
  for (const time of ['24:00', '']) expect(extractHour(time, true)).toBe(15);
  expect(analyzePost('', [], null, '08:30', false).publishHour).toBe(15);
  jest.useRealTimers();
});
