import { type ContentPart, contentTextLength, parseContentText } from './parseContentText';

const cases: [string, ContentPart[]][] = [
  ['', []],
  ['Просто текст. И ещё один', [{ text: 'Просто текст. И ещё один' }]],
  [
    'Пишите [id1|Анне 👩‍🚒], она ответит',
    [{ text: 'Пишите ' }, { text: 'Анне 👩‍🚒', vkRef: 'id1' }, { text: ', она ответит' }],
  ],
  [
    'Афиша: дк-октябрь.рф/афиша, билеты (https://Example.com/a?b=1).',
    [
      { text: 'Афиша: ' },
      { text: 'дк-октябрь.рф/афиша', url: 'https://дк-октябрь.рф/афиша' },
      { text: ', билеты (' },
      { text: 'https://Example.com/a?b=1', url: 'https://Example.com/a?b=1' },
      { text: ').' },
    ],
  ],
  [
    'Почта info@example.com, сервер 10.0.0.1, файл отчёт.docx, т.д. и ftp://example.com',
    [
      {
        text: 'Почта info@example.com, сервер 10.0.0.1, файл отчёт.docx, т.д. и ftp://example.com',
      },
    ],
  ],
  [
    '👉🏻https://example.com/a🔥 ✅example.ru/b: да',
    [
      { text: '👉🏻' },
      { text: 'https://example.com/a', url: 'https://example.com/a' },
      { text: '🔥 ✅' },
      { text: 'example.ru/b', url: 'https://example.ru/b' },
      { text: ': да' },
    ],
  ],
  [
    'Вход свободный.Дети тоже. г.Москва, портал.москва',
    [
      { text: 'Вход свободный.Дети тоже. г.Москва, ' },
      { text: 'портал.москва', url: 'https://портал.москва' },
    ],
  ],
  ['[@durov|Павел]', [{ text: 'Павел', vkRef: '@durov' }]],
  ['[wall-1_2|пост]', [{ text: 'пост', url: 'https://vk.com/wall-1_2' }]],
  ['[example.com/a|сайт]', [{ text: 'сайт', url: 'https://example.com/a' }]],
  ['[club.moscow|Клуб]', [{ text: 'Клуб', url: 'https://club.moscow' }]],
  ['[два слова|подпись | с чертой]', [{ text: 'подпись | с чертой' }]],
  ['[[id1|Анна]', [{ text: 'Анна' }]],
  [
    '[id1|Анна][id2|Иван]',
    [
      { text: 'Анна', vkRef: 'id1' },
      { text: 'Иван', vkRef: 'id2' },
    ],
  ],
  ['[id1|] [|Анна] [без черты]', [{ text: '[id1|] [|Анна] [без черты]' }]],
  [
    '[id1|сайт example.com',
    [{ text: '[id1|сайт ' }, { text: 'example.com', url: 'https://example.com' }],
  ],
  ['[] [id1|Анна]', [{ text: '[] ' }, { text: 'Анна', vkRef: 'id1' }]],
];

test.each(cases)('%s', (text, parts) => {
  expect(parseContentText(text)).toEqual(parts);
  expect(contentTextLength(text)).toBe(parts.reduce((sum, part) => sum + part.text.length, 0));
});

test('the beginning of a long text is parsed as the whole would be', () => {
  const text = 'Ждём на example.com/начало и [id1|у Анны] '.repeat(50);
  const whole = parseContentText(text);
  const beginning = parseContentText(text, 200);
  expect(beginning.length).toBeLessThan(30);
  expect(beginning.slice(0, -1)).toEqual(whole.slice(0, beginning.length - 1));
  expect(beginning.map((part) => part.text).join('').length).toBeGreaterThanOrEqual(200);
});
