import { avatar, type KeptPerson, unixTime } from '../vk/vkRecords';

const NAMES = [
  ['Анна', 'Смирнова', 'Дом, сад и немного кофе'],
  ['Дмитрий', 'Волков', ''],
  ['Марина', 'Ковалёва', 'Пеку по выходным'],
  ['Сергей', 'Лебедев', 'Море лечит'],
  ['Ольга', 'Васильева', ''],
  ['Артём', 'Никитин', 'Фотограф. Съёмки по записи'],
  ['Екатерина', 'Белова', ''],
  ['Павел', 'Громов', 'Бегаю от дедлайнов'],
  ['Людмила', 'Захарова', 'Бабушка троих внуков и двух котов'],
  ['Тимур', 'Каримов', ''],
  [
    'Александра-Виктория',
    'Преображенская-Константинопольская',
    'Длинная фамилия — длинная история',
  ],
  ['Илья', 'Орлов', ''],
] as const;

export const FIRST_PERSON = 101200301;

/** People whom VK knows; the first one is the account's own page. */
export const demoPeople = (): KeptPerson[] =>
  NAMES.map(([first_name, last_name, status], index) => ({
    id: FIRST_PERSON + index,
    first_name,
    last_name,
    screen_name: `id${FIRST_PERSON + index}`,
    ...avatar('person', index + 1),
    online: index % 3 === 1 ? 1 : 0,
    last_seen: { time: unixTime(index * 47), platform: 4 },
    status,
    city: { id: 61, title: 'Светлогорск' },
    is_closed: index === 6,
    can_access_closed: index !== 6,
  }));
