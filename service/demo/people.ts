/*
 * Builds the people of the demo account from a short table of names, faces and statuses. Position
 * in the table decides the rest: the id, who is online (indexes 1, 4, 7 and 10), the last visit,
 * 47 minutes further back per person, and the one closed profile at index 6.
 */
import { avatar, type KeptPerson, unixTime } from '../vk/vkRecords';

/** Names, each with the number of a drawn face. */
const NAMES = [
  [4, 'Анна', 'Смирнова', 'Дом, сад и немного кофе'],
  [2, 'Дмитрий', 'Волков', ''],
  [5, 'Марина', 'Ковалёва', 'Пеку по выходным'],
  [3, 'Сергей', 'Лебедев', 'Море лечит'],
  [8, 'Ольга', 'Васильева', ''],
  [6, 'Артём', 'Никитин', 'Фотограф. Съёмки по записи'],
  [9, 'Екатерина', 'Белова', ''],
  [7, 'Павел', 'Громов', 'Бегаю от дедлайнов'],
  [10, 'Людмила', 'Захарова', 'Бабушка троих внуков и двух котов'],
  [12, 'Тимур', 'Каримов', ''],
  [
    11,
    'Александра-Виктория',
    'Преображенская-Константинопольская',
    'Длинная фамилия — длинная история',
  ],
  [13, 'Илья', 'Орлов', ''],
] as const;

/**
 * Other demo data refers to people as this number plus an index, or by the index alone, so new
 * names belong at the end of NAMES; inserting one earlier would hand existing talks, bans and
 * comments to somebody else.
 */
export const FIRST_PERSON = 101200301;

/** People whom VK knows; the first one is the account's own page. */
export const demoPeople = (): KeptPerson[] =>
  NAMES.map(([face, first_name, last_name, status], index) => ({
    id: FIRST_PERSON + index,
    first_name,
    last_name,
    screen_name: `id${FIRST_PERSON + index}`,
    ...avatar('person', face),
    online: index % 3 === 1 ? 1 : 0,
    last_seen: { time: unixTime(index * 47), platform: 4 },
    status,
    city: { id: 61, title: 'Светлогорск' },
    is_closed: index === 6,
    can_access_closed: index !== 6,
  }));
