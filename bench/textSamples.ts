const PROSE =
  'Друзья, 12 мая в 18:00 ждём всех в ДК «Октябрь» на ул. Ленина, 5 — будет концерт, ярмарка и ' +
  'мастер-классы для детей! Вход свободный. ПРИХОДИТЕ С ДРУЗЬЯМИ 👨‍👩‍👧 и берите хорошее настроение… ' +
  'Подробности у [id1|Анны] и на сайте дк-октябрь.рф/афиша. Телефон: 8 (800) 555-35-35.\n' +
  '- Начало в 18:00\n\n';

const LINKS =
  'https://vk.com/club1 vk.com/durov https://example.com/a?b=c#d дк-октябрь.рф/афиша [club1|Клуб] ' +
  'm.vk.ru/id7 ';

// Pieces on which a careless regular expression takes quadratic time.
const HARD_PIECES = [
  '[',
  '[a|',
  '[a|b',
  '|]',
  '(',
  'a.ru/(',
  'a.ru/([{',
  'a.ru/a(',
  'a.ru,',
  'a.',
  '.ru',
  '.',
  '1',
  '1.',
  '1.1.1.1 ',
  ' ',
  '\t',
  '\n',
  '\n ',
  ' \n',
  '\u00A0',
  '\r',
  '-',
  '- ',
  ' - ',
  '—',
  ' —',
  '!',
  '! ',
  '!"',
  '…',
  ',',
  ' ,',
  ' :',
  ':',
  '"',
  '«',
  '»',
  "'",
  '„',
  '#',
  '#a',
  '# ',
  '@',
  'a@',
  'а',
  'А',
  'А ',
  'А-',
  'М',
  'a',
  'A1',
  'xn--',
  'xn--a.',
  'http://',
  'http://a',
  'https://a.ru/',
  'https://a.ru/"',
  'vk.com/',
  'vk.com/a',
  'vk.com/a.',
  'vk.com/-',
  '😀',
  '😀\u200D',
  '\u200D',
  '🇷',
  'и\u0306',
  '<',
  '<a ',
  '<b>',
  '&',
  '&amp;',
  '=',
  '+',
  '%',
  '/',
  '\\',
  '$',
  '^',
  '_',
  '*',
  '* ',
  '\u00AD',
  '(c)',
  '1/2',
  '1 000 ',
  '10x10',
  'г. ',
  'А. ',
  'т.д. ',
  'кое-',
  'а а ',
  'а, а',
  '1-1',
  '8 (800) ',
  '\u2028',
];

export const LONGEST_TEXT = 16_384;

const fill = (piece: string, length: number) =>
  piece.repeat(Math.ceil(length / piece.length)).slice(0, length);

export const prose = (length: number) => fill(PROSE, length);
export const linksOnly = (length: number) => fill(LINKS, length);
export const hardTexts = (length: number) =>
  HARD_PIECES.flatMap((piece) => {
    const body = fill(piece, length - 1);
    const half = body.slice(0, length / 2);
    return [
      { name: piece, text: `${body}я` },
      { name: `${piece}… then blanks`, text: half + fill(' ', length / 2) },
      { name: `a.ru/ then ${piece}`, text: `a.ru/${body.slice(5)}` },
    ];
  });
