import { buildStorySummary, defaultStoryTitle, validateLinkUrl } from './storyText';

const letters = 'а'.repeat(100);

test.each([
  ['the first sentence', 'Скидки! Только сегодня', 'Скидки!'],
  ['no links and hashtags', 'vk.com/town #афиша@town\n#город_2 https://example.com/a', ''],
  ['a sign inside a word stays', 'Пишем на C#легко #учёба', 'Пишем на C#легко'],
  ['an abbreviation ends no sentence', 'Ул. Садовая закрыта. Объезд есть', 'Ул. Садовая закрыта.'],
  ['nor before an emoji', 'Адрес: ул. 📍 Садовая, 5. 🎉 Ждём', 'Адрес: ул. 📍 Садовая, 5.'],
  ['nor does a number in a list', 'План:\n1. Ремонт\n2. Сад', 'План: 1. Ремонт 2. Сад'],
  ['a line does, whatever follows', '«Сезон открыт!»\n🌊 Море +22', '«Сезон открыт!»'],
  ['so does what an emoji follows', 'Сезон открыт! 🌊 Море +22', 'Сезон открыт!'],
  ['marks alone are none', '!!! ВНИМАНИЕ !!! Нет воды', 'ВНИМАНИЕ !!!'],
  [
    'links by their captions',
    'Читайте [https://example.com/a|статью] от [club1|Тёплой кухни]. Ждём',
    'Читайте статью от Тёплой кухни.',
  ],
  ['a whole variable', 'Вода сегодня {Темп. Воды}. Ждём', 'Вода сегодня {Темп. Воды}.'],
  [
    'no half of a variable',
    `${'а'.repeat(60)} {Темп. воды у пирса} градусов`,
    `${'а'.repeat(60)}…`,
  ],
  ['another site is no address of VK', 'myvk.com/shop открыт', 'myvk.com/shop открыт'],
  ['one long word is cut', letters, `${'а'.repeat(79)}…`],
  ['a long sentence ends with a word', `${'а'.repeat(70)}, — ${letters}`, `${'а'.repeat(70)}…`],
  ['no half of an emoji', `${'а'.repeat(78)}🎉🎉`, `${'а'.repeat(78)}…`],
])('default title: %s', (_what, text, title) => {
  expect(defaultStoryTitle(text)).toBe(title);
});

test('the summary names the photo, a short title and the button', () => {
  const photos = [{ url: '/1' }, { url: '/2' }];
  const summary = { photos, photoUrl: '/2', title: 'Скидки недели', linkText: 'read' };
  expect(buildStorySummary(summary)).toBe('Фото 2 · «Скидки недели» · Читать');
  const changed = { ...summary, photoUrl: '/gone', title: 'б'.repeat(25), linkText: null };
  expect(buildStorySummary(changed)).toBe(`Фото 1 · «${'б'.repeat(23)}…»`);
});

test.each([
  [' HTTPS://example.com ', null],
  ['example.com', 'Адрес должен начинаться с http:// или https://'],
  [`https://${'a'.repeat(2041)}`, 'Слишком длинный адрес'],
  ['https://', 'Проверьте адрес: в нём ошибка'],
  ['https://example.com/a b', 'Проверьте адрес: в нём ошибка'],
])('the address %j of a button', (address, problem) => {
  expect(validateLinkUrl(address)).toBe(problem);
});
