import Typograf from 'typograf';
import { appendHashtags, parseHashtags } from './appendHashtags';
import { applyReplacements } from './applyReplacements';
import { applyTypograf } from './applyTypograf';
import { cleanText } from './cleanText';
import { hideAiMarkers } from './hideAiMarkers';
import { makeHook } from './makeHook';
import { makeParagraphs } from './makeParagraphs';
import { normalizeListMarkers } from './normalizeListMarkers';
import { runScript } from './runScript';
import { splitSentences } from './sentenceBreaks';
import { unshout } from './unshout';

const NBSP = '\u00A0';

test.each([
  ['"Клуб "Волна"" - лучший', `«Клуб „Волна“»${NBSP}— лучший`],
  ['Ждём в "Октябре"...', `Ждём в${NBSP}«Октябре»…`],
  ['[club1|"Клуб"], vk.com/app1?ref=2,3', '[club1|«Клуб»], vk.com/app1?ref=2,3'],
  ['Билеты: дк.рф/афиша?день=1.', null],
  ['8-800-2000-60-70, 01.02.2025-05.02.2025', null],
  ['Жаль :(\nУра ;-)\n#VKФест', null],
  ['ул. Ленина, 1/2, зал 5..10', `ул.${NBSP}Ленина, 1/2, зал 5..10`],
  ['Класс :D', null],
  ['+79001234567, 8-900-123-45-67', null],
  ['"Спартак"-"Зенит", "Да"-да', '«Спартак»-«Зенит», «Да»-да'],
  ['Кафе "Зерно"☕️ ждёт, 🎉"Ура"!', 'Кафе «Зерно»☕️ ждёт, 🎉«Ура»!'],
  ['Экран 32", "Школа 5"', `Экран 32″, «Школа${NBSP}5»`],
  ['Ждём 5"Б" класс', 'Ждём 5«Б» класс'],
  [' \n ', null],
  ['МБДОУ "Детский сад "Сказка"\nКафе "Зерно"', 'МБДОУ «Детский сад „Сказка“»\nКафе «Зерно»'],
  ['"Школа "Лицей 5", "Клуб "Лён"', '«Школа „Лицей 5“», «Клуб „Лён“»'],
  ['"Ура!\n"Сказка" открыта"\n"Ждём', '«Ура!\n„Сказка“ открыта»\n«Ждём'],
  ['"Идём в "Волну"!\n"Ура"', `«Идём в${NBSP}„Волну“!\n«Ура»`],
  ['ООО"Лён", "Волна"ждёт, клуб"Лён"ждёт', 'ООО«Лён», «Волна»ждёт, клуб"Лён"ждёт'],
  ['Об"явление: "Волна " ждёт', 'Об"явление: «Волна » ждёт'],
  ['Слово “Хочу”👇, “Клуб “Лён”, 5”Б”', 'Слово «Хочу»👇, «Клуб „Лён“», 5«Б»'],
  ['Акция "-5%"всем, сад "Клуб"Лён"', 'Акция «-5%»всем, сад «Клуб„Лён“»'],
  ['«Клуб „Лён“»—кафе', null],
  ['>> Сюда << Дождь :/ Снег :с', null],
  ['Открыто :с утра, счёт 2 : 1', `Открыто: с${NBSP}утра, счёт 2 : 1`],
])('typography: %j', (text, expected) => {
  expect(applyTypograf(text)).toBe(expected ?? text);
});

test('a second press of the typography has nothing left to do', () => {
  const once = applyTypograf('Ура .. Но,... Сыр, хлеб и т.д. и т.п., XD :P. Размеры: S,M,L');
  expect(applyTypograf(once)).toBe(once);
});

test.each([
  ['«Ёлка», — сказал он…', '"Ёлка", - сказал он...'],
  ['„Лапки“, “quotes” и it’s', '"Лапки", "quotes" и it\'s'],
  ['2020–2024, Москва—Казань', '2020-2024, Москва-Казань'],
  ['слово— слово', 'слово - слово'],
  ['— Привет!\n— Привет —\nпока', '- Привет!\n- Привет -\nпока'],
  ['——', '--'],
  ['а-б - в', 'а-б - в'],
  ['Ночью –15…–17,\n –8 днём', 'Ночью -15...-17,\n -8 днём'],
  ['Открыто 10:00 –18:00, скидка 10% –15%', 'Открыто 10:00 - 18:00, скидка 10% - 15%'],
])('machine marks: %j', (text, expected) => {
  expect(hideAiMarkers(text)).toBe(expected);
});

test.each([
  ['Привет , мир !  Время : сейчас', 'Привет, мир! Время: сейчас'],
  ['Начало в 18 :30, улыбка :) и ;) или файл .doc', null],
  ['один\r\n\r\n\r\n\t  два \rтри ', 'один\n\nдва\nтри'],
  ['по\u00ADезд\u200B и\u200Dдти\uFEFF', 'поезд идти'],
  ['Семья 👨‍👩‍👧, врач 👩‍⚕️, флаг 🏳️‍🌈, кот 🐈‍⬛', null],
  ['Чисто.\n\nИ тут: да', null],
  ['Счёт 2 : 1, цена : 500', 'Счёт 2 : 1, цена: 500'],
])('cleaning: %j', (text, expected) => {
  expect(cleanText(text)).toBe(expected ?? text);
});

test.each([
  ['Ждём на ул. Ленина, д. 5. Приходите!', ['Ждём на ул. Ленина, д. 5.', 'Приходите!']],
  ['Автор А. С. Пушкин. Читает И. Иванов', ['Автор А. С. Пушкин.', 'Читает И. Иванов']],
  ['План:\n1. Сбор. Затем\n2. Старт', ['План:\n1. Сбор.', 'Затем\n2. Старт']],
  ['Призы: 1. Кубок', ['Призы: 1. Кубок']],
  ['Их было 12. Все пришли', ['Их было 12.', 'Все пришли']],
  ['«Ура!» Все рады… Правда? да. нет', ['«Ура!»', 'Все рады…', 'Правда? да. нет']],
  ['Смотри example.Ru и 3.5 км. Ёж', ['Смотри example.Ru и 3.5 км. Ёж']],
  ['Вот!!! 🎉 Ура. "Да"', ['Вот!!! 🎉 Ура.', '"Да"']],
  ['Вода 6 °C. Ждём', ['Вода 6 °C.', 'Ждём']],
  ['Начало в 19:00. Вход свободный', ['Начало в 19:00.', 'Вход свободный']],
  ['Пишет [club1|Театр. Афиша]. Ждём', ['Пишет [club1|Театр. Афиша].', 'Ждём']],
  ['', []],
])('sentences: %j', (text, sentences) => {
  expect(splitSentences(text)).toEqual(sentences);
});

const sentences = (count: number) => Array.from({ length: count }, (_, i) => `Мысль ${i + 1}!`);

test.each([
  [4, [4]],
  [5, [3, 2]],
  [7, [3, 4]],
  [10, [3, 3, 4]],
])('%d sentences in one block become paragraphs of %j', (count, sizes) => {
  const paragraphs = makeParagraphs(sentences(count).join(' ')).split('\n\n');
  expect(paragraphs.map((paragraph) => splitSentences(paragraph).length)).toEqual(sizes);
});

test('a block with line breaks of its own keeps them', () => {
  const text = `${sentences(3).join('\n')} ${sentences(4).join(' ')}\n\nКонец`;
  expect(makeParagraphs(text)).toBe(text);
});

test('the hook ends with the last sentence that fits', () => {
  const first = `${'а'.repeat(119)}. ${'Б'.repeat(128)}.`;
  expect(first).toHaveLength(250);
  expect(makeHook(`${first}\n\nДальше`)).toBe(`${first}\n\nДальше`);
  expect(makeHook(`\n ${first}  Ещё одно. И ещё\n\n\nДальше`)).toBe(
    `\n ${first}\n\nЕщё одно. И ещё\n\nДальше`,
  );
  const endless = `${'а'.repeat(251)}. Конец`;
  expect(makeHook(endless)).toBe(endless);
});

test.each([
  ['ПРИХОДИТЕ НА ПРАЗДНИК! БУДЕТ ВЕСЕЛО', 'Приходите на праздник! Будет весело'],
  ['ВСТРЕЧА С ДИРЕКТОРОМ В ПЯТНИЦУ', 'Встреча с директором в пятницу'],
  ['МЧС И WI-FI В XIX ВЕКЕ', 'МЧС и WI-FI в XIX веке'],
  ['НАШ МБДОУ, СОШ № 5', 'Наш МБДОУ, СОШ № 5'],
  ['ПИСАТЕЛЬ А. С. ПУШКИН', 'Писатель А. С. Пушкин'],
  ['МОДЕЛЬ А52 ОТ ГКБ', 'Модель А52 от ГКБ'],
  ['— ЁЛКА\nКТО-ТО ТУТ', '— Ёлка\nКто-то тут'],
  ['- ЁЛКА', '- ёлка'],
  ['ВИДЕО: https://a.ru/D/ABE И [b.ru/ABE|ТУТ]', 'Видео: https://a.ru/D/ABE и [b.ru/ABE|тут]'],
  ['СКИДКА: https://a.ru?CODE=ABE', 'Скидка: https://a.ru?CODE=ABE'],
  ['КОНЦЕРТ «ЗОЛОТАЯ ОСЕНЬ», XIX-XX ВВ.', 'Концерт «Золотая осень», XIX-XX ВВ.'],
  ['IT-КОМПАНИЯ: INFO@SITE.RU', 'IT-компания: info@site.ru'],
  ['ПРОДАМ Б/У ДИВАН', 'Продам б/у диван'],
  ['Корпус А, а Я ИДУ домой', 'Корпус А, а я иду домой'],
  ['«В бой идут одни старики», план Б готов, +20°С', null],
  ['Обычный Текст с РФ', null],
  ['ВОДА {ТЕМП_МОРЯ} ГРАДУСОВ', 'Вода {ТЕМП_МОРЯ} градусов'],
])('capitals: %j', (text, expected) => {
  expect(unshout(text)).toBe(expected ?? text);
});

test.each([
  ['- хлеб\n  * молоко\n—\tсыр\n· 5 яиц', '• хлеб\n  • молоко\n• сыр\n• 5 яиц'],
  ['—\u00A0после типографа', '• после типографа'],
  ['— Иван — врач', null],
  ['-5 градусов\n- - -\n-\n• готово', null],
])('list markers: %j', (text, expected) => {
  expect(normalizeListMarkers(text)).toBe(expected ?? text);
});

test.each([
  ['новости, #Новости;#спорт', ['#новости', '#спорт']],
  ['#a#b #my-tag ### !!!', ['#ab', '#mytag']],
  ['#новости@gorod.ru, афиша@gorod; #Новости@Gorod.ru', ['#новости@gorod.ru', '#афиша@gorod']],
  [null, []],
])('tags of the setting %j', (setting, tags) => {
  expect(parseHashtags(setting)).toEqual(tags);
});

test.each([
  ['Текст', '#a #b', 'Текст\n\n#a #b'],
  ['Текст #a', '#a #b', 'Текст #a\n\n#b'],
  ['Текст\n  #a  \n\n', '#a #b', 'Текст\n#a #b'],
  ['Текст\n#a#b', '#b', 'Текст\n#a#b #b'],
  ['Текст\n#a, #b', '#c', 'Текст\n#a, #b\n\n#c'],
  [' \n', '#a #b', '#a #b'],
  ['Уже #НОВОСТИ \n', '#новости', 'Уже #НОВОСТИ \n'],
  ['Текст\n#Новости@Gorod', '#новости@gorod #афиша', 'Текст\n#Новости@Gorod #афиша'],
  ['Текст\n\n#новости', '#новости@gorod', 'Текст\n\n#новости #новости@gorod'],
  ['Всё о #новости@gorod', '#новости', 'Всё о #новости@gorod'],
  ['(#новости) #новости2024', 'новости', '(#новости) #новости2024\n\n#новости'],
])('hashtags of %j with %j', (text, setting, expected) => {
  expect(appendHashtags(text, setting)).toBe(expected);
});

test.each([
  [{ a: 'b', b: 'c' }, 'a', 'c'],
  [{ aa: 'b' }, 'aaa', 'ba'],
  [{ Кот: 'Пёс' }, 'Кот и кот', 'Пёс и кот'],
  [{ '.': '$& $1 \\' }, 'а.', 'а$& $1 \\'],
  [{ '': 'x', а: '' }, 'мама', 'мм'],
])('replacements %j in %j', (pairs, text, expected) => {
  const list = Object.entries(pairs).map(([find, replace]) => ({ find, replace }));
  expect(applyReplacements(text, list)).toBe(expected);
});

test('pairs that feed each other are refused before they fill the memory', () => {
  const pairs = Array.from({ length: 50 }, () => ({ find: 'а', replace: 'а'.repeat(100) }));
  expect(() => applyReplacements('а', pairs)).toThrow('слишком длинным');
});

test.each([
  ['typograf', '"Курс": {курс "А"}', '«Курс»: {курс "А"}'],
  ['hide_ai', 'Ветер — {ветер — пирс}', 'Ветер - {ветер — пирс}'],
  [
    'hide_ai',
    'Закон — https://a.ru/Бойля_—_Мариотта — тут',
    'Закон - https://a.ru/Бойля_—_Мариотта - тут',
  ],
  ['hide_ai', '[https://a.ru|«Наш клуб»]', '[https://a.ru|"Наш клуб"]'],
  ['clean', 'Ветер , м/с : {ветер , м/с}', 'Ветер, м/с: {ветер , м/с}'],
  ['shout', 'СЕГОДНЯ ХОЛОДНО: {ВЕТЕР У ПИРСА}', 'Сегодня холодно: {ВЕТЕР У ПИРСА}'],
  ['list_markers', '- {море}', '• {море}'],
] as const)('%s leaves variables and links', async (action, text, expected) => {
  expect(await runScript(action, text)).toBe(expected);
});

test('Typograf’s rules run in the same order in every engine: none have the same index', () => {
  expect(applyTypograf('Начало в 18 :30')).toBe(`Начало в${NBSP}18:30`);
  const indexes = Typograf.getRules().map(({ index }) => index);
  expect(new Set(indexes).size).toBe(indexes.length);
});

const pairs = [
  { find: 'ё', replace: 'е' },
  { find: '{', replace: '(' },
  { find: 'Ветер', replace: 'Ветер {ветёр}' },
  { find: 'е', replace: 'e' },
  { find: '{вода}', replace: '{море}' },
];

test('a replacement changes no variable, unless it names a whole one', async () => {
  const replace = (text: string) => runScript('replace', text, { replacements: pairs });
  expect(await replace('Моё {тёплое_море}, {вода}')).toBe('Моe {тёплое_море}, {море}');
  expect(await replace('Ветер')).toBe('Вeтeр {ветёр}');
});
