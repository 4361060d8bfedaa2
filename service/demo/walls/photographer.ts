/*
 * Holds one person's wall as entries with ages in minutes, leaving ids and dates to the code that
 * builds the posts.
 */
import { vkPhoto } from '../../vk/vkRecords';
import type { WallEntry } from './archive';

const HOUR = 60;
const DAY = 24 * HOUR;

/** The wall of a person who comments in the demo communities. */
export const photographer: WallEntry[] = [
  {
    ago: 7 * HOUR,
    text: 'Снял вчерашний закат с променада. Полная серия будет в сообществе [club187320455|Город у моря].',
    // Person 0 in the reply below is the owner of this wall.
    attach: (owner) => [vkPhoto(owner, 'sea', 6), vkPhoto(owner, 'sea', 3)],
    comments: [[3, 'Второй кадр — на обложку!', [0, 'Спасибо! Отправил им.']]],
  },
  {
    ago: 3 * DAY,
    text: 'Осталось три свободных дня для съёмок в этом месяце. Пишите в сообщения.',
  },
];
