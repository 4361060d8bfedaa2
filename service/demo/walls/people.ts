/*
 * Lists the walls of people as pairs of owner and entries, ready to be spread into the table of
 * all walls. One person's wall is written out with photos and comments; the rest come from plain
 * lines of text. Owner ids are FIRST_PERSON plus a number, the same sum that gives comments their
 * author.
 */
import { vkPhoto } from '../../vk/vkRecords';
import { FIRST_PERSON } from '../people';
import type { WallEntry } from './archive';

const HOUR = 60;
const DAY = 24 * HOUR;

const photographer: WallEntry[] = [
  {
    ago: 7 * HOUR,
    text: 'Снял вчерашний закат с променада. Полная серия будет в сообществе [club187320455|Город у моря].',
    attach: (owner) => [vkPhoto(owner, 'sea', 6), vkPhoto(owner, 'sea', 3)],
    comments: [[3, 'Второй кадр — на обложку!', [0, 'Спасибо! Отправил им.']]],
  },
  {
    ago: 3 * DAY,
    text: 'Осталось три свободных дня для съёмок в этом месяце. Пишите в сообщения.',
  },
];

/**
 * The keys are those numbers, turned back from strings below. They also set the ages: person 3 has
 * posts 3 and 12 days old, nine days apart. Person 5 is left out, having a wall above.
 */
const texts: Record<number, string[]> = {
  1: [
    'Фестиваль еды будет на набережной. Ищем, у кого есть очень большой казан.',
    'Сорок поваров, два дня и ни одного выходного. Зато без пересола.',
  ],
  2: ['Тесто подошло, кот ушёл, кухня в муке. Воскресенье удалось.'],
  3: [
    'Сто сорок четыре ступени вверх, сто сорок четыре вниз. Спортзал не нужен.',
    'Протёр линзу. Корабли сказали спасибо, два раза.',
  ],
  4: ['Кто-нибудь знает, как объяснить ребёнку, что суп — это не наказание?'],
  7: ['Пробежал десять километров. От дедлайна не оторвался.'],
  8: ['Внуки приехали. Коты переехали на шкаф до понедельника.'],
  9: ['Сдал на права с первого раза. С первого раза в этом году.'],
};

/** The walls of people who comment in the demo communities. */
export const people: [owner: number, entries: WallEntry[]][] = [
  [FIRST_PERSON + 5, photographer],
  ...Object.entries(texts).map(([person, lines]): [number, WallEntry[]] => [
    FIRST_PERSON + Number(person),
    lines.map((text, index) => ({ ago: (Number(person) + 9 * index) * DAY, text })),
  ]),
];
