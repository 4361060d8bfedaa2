/*
 * Turns a compact table of talks into the VkDialog records of the demo account. The table names
 * people by their index and messages by bare text; demoDialogs works out ids, direction and dates
 * from the position of each line. Dates are computed on each call, so the talks stay equally
 * recent however long the process has been running.
 */
import type { VkDialog } from '../vk/vkRecords';
import { KITCHEN, SHELTER, TOWN } from './communities';
import { daytime } from './daytime';
import { festival, type Line } from './festival';
import { FIRST_PERSON } from './people';

/** Lines of a talk, oldest first; those of the community begin with ">". */
type Talk = Partial<Pick<VkDialog, 'unread' | 'important' | 'refusal'>> & {
  /**
   * Index into the list in people.ts, added to FIRST_PERSON to get the id.
   */
  person: number;
  /**
   * Minutes since the last line of the talk, not the first; earlier lines are dated further back
   * from it.
   */
  ago: number;
  lines: Line[];
};

/**
 * Within a community, the same person should have one talk, since peer_id and the message ids both
 * follow from the person's index.
 */
const TALKS: [group: number, talks: Talk[]][] = [
  [
    KITCHEN,
    [
      {
        person: 2,
        ago: 4,
        unread: 2,
        lines: [
          'Здравствуйте! Можно прислать рецепт без фото?',
          '> Добрый день! Можно, но с фото шансов больше 🙂',
          'Поняла, испеку ещё раз',
          'Это не наказание, если что 😄',
        ],
      },
      {
        person: 7,
        ago: 95,
        important: true,
        lines: [
          'Добрый день. Сколько стоит реклама в вашей группе? У нас магазин посуды.',
          '> Здравствуйте! Пост на сутки в ленте — 1500 ₽. Свободно со среды.',
          'Отлично, берём среду. Пришлю текст вечером.',
        ],
      },
      { person: 4, ago: 60 * 26, lines: ['Спасибо за борщ!', '> Приятного аппетита!'] },
    ],
  ],
  [
    TOWN,
    [
      {
        person: 5,
        ago: 12,
        unread: 1,
        lines: ['Есть фото вчерашнего салюта, кому прислать?'],
      },
      {
        person: 10,
        ago: 60 * 5,
        lines: ['Когда включат воду на Садовой?', '> Обещают к 17:00', 'Спасибо!'],
      },
      { person: 1, ago: 60 * 27, lines: festival },
      {
        person: 9,
        ago: 60 * 24 * 9,
        refusal: 901,
        lines: ['Уберите, пожалуйста, мой отзыв', '> Убрали, извините за неудобства'],
      },
    ],
  ],
  [
    SHELTER,
    [
      {
        person: 10,
        ago: 33,
        unread: 1,
        lines: [
          'Здравствуйте! Бруно ещё ищет дом?',
          '> Да! Хотите приехать познакомиться?',
          'Очень хотим. Мы живём в своём доме, двор закрыт, есть спокойная кошка. Можно в субботу после двух? И что взять с собой?',
        ],
      },
    ],
  ],
];

/**
 * Fields left out of a talk become unread 0 and important false, while refusal stays undefined.
 */
export const demoDialogs = (): VkDialog[] =>
  TALKS.flatMap(([group_id, talks]) =>
    talks.map(({ person, ago, unread = 0, important = false, refusal, lines }) => {
      // Message ids are built from the person's index: person 2 with four lines gets 201 to 204. A
      // talk of more than a hundred lines would run into the ids of the next person.
      const peer_id = FIRST_PERSON + person;
      return {
        group_id,
        peer_id,
        unread,
        important,
        refusal,
        marked_unread: false,
        messages: lines.map((line, index) => {
          // A bare string is wrapped so that both forms go the same way. What is left in more is
          // spread last over the message and replaces the defaults, such as the empty attachments.
          // Lines are three minutes apart: four lines with ago 4 are dated 13, 10, 7 and 4 minutes
          // back.
          const { text, ...more } = typeof line === 'string' ? { text: line } : line;
          // The marker is ">" with its space, two characters, which is what slice(2) cuts off. An
          // outgoing message comes from -group_id, an incoming one from the person; peer_id is the
          // person in both cases.
          const out = text.startsWith('> ');
          return {
            id: person * 100 + index + 1,
            conversation_message_id: index + 1,
            version: 10_000 + index,
            peer_id,
            from_id: out ? -group_id : peer_id,
            date: daytime(ago + (lines.length - 1 - index) * 3),
            out: out ? 1 : 0,
            text: out ? text.slice(2) : text,
            attachments: [],
            fwd_messages: [],
            random_id: 0,
            ...more,
          };
        }),
      };
    }),
  );
