import { searchPages } from '@/help/searchPages';

const long = `${'а'.repeat(60)} Расписание\nпарсера ${'б'.repeat(100)}`;

test('finds each page once, in the order of the chips, cut around the first match', () => {
  const pages = { terms: 'Расписание. Расписание', parsers: long, garage: 'Посты' };
  expect(searchPages(pages, ' расписание ')).toEqual([
    {
      key: 'parsers',
      label: 'Парсеры',
      snippet: `...${'а'.repeat(39)} Расписание парсера ${'б'.repeat(71)}...`,
    },
    { key: 'terms', label: 'Термины', snippet: 'Расписание. Расписание' },
  ]);
  expect(searchPages(pages, 'р ')).toEqual([]);
});

test('finds «ё» typed as «е», and the other way round', () => {
  const pages = { terms: 'Отчёты', garage: 'Ещё', faq: 'Черновик' };
  expect(searchPages(pages, 'отчет')).toHaveLength(1);
  expect(searchPages(pages, 'чёрн')).toHaveLength(1);
});

test('shows what is read, not how it is marked', () => {
  const start =
    '## Таймер\n\n| Раздел | Что в нём |\n|---|---|\n| **С таймером** | [посты](https://vk.com) |';
  expect(searchPages({ start }, 'таймером')[0]?.snippet).toBe(
    'Таймер Раздел Что в нём С таймером посты',
  );
});
