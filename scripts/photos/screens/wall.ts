/*
 * Photographs the wall, its posts, the comments and the people behind them. `recent` opens the
 * latest comments and `openAuthor` goes on from there to a person. Most screens use the usual
 * account, while `withoutTexts` and an empty list of comments bring rare states. Failures are
 * placed before `restart`, so that the app meets them when it loads.
 */
import type { Page } from '@playwright/test';
import { button } from '../../../e2e/user';
import { TOWN } from '../../../service/demo/communities';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { wallPost } from '../../../service/vk/wallRecords';
import { fail, open, openKeyboard, pause, restart, row, type Screen, type } from '../Screen';

/** Opens a post that VK itself will publish. */
const openPostponed = async (page: Page) => {
  // Matches only the beginning of the text, so the rest of the post may change freely.
  const forecast = page.getByText(/^Прогноз на выходные/).first();
  await forecast.scrollIntoViewIfNeeded();
  // The button is looked for on the whole page and not within the post, so the forecast's must be
  // the first of its name.
  await button(page, 'Изменить').first().click();
};

/**
 * `exact` keeps this apart from buttons such as "Комментарии: 3", whose names contain the same
 * word.
 */
const recent = [
  'Стена',
  'Действия со стеной',
  (page: Page) => page.getByRole('button', { name: 'Комментарии', exact: true }).click(),
];

/**
 * One post without text that carries six attachments. VK puts an attachment's content under a key
 * named after its type, hence `[type]`: the first becomes `{ type: 'clip', clip: { id: 1, … } }`.
 * Only the page has a title; the rest have an empty one, so the app has to find words for them
 * itself.
 */
const withoutTexts = {
  ...connectedAccount(),
  vk: {
    posts: [
      wallPost({
        id: 900,
        owner_id: -TOWN,
        attachments: ['clip', 'album', 'page', 'note', 'graffiti', 'hologram'].map((type) => ({
          type,
          [type]: { id: 1, owner_id: -TOWN, title: type === 'page' ? 'Правила' : '' },
        })),
      }),
    ],
  },
};

const typedAnswer = type('Ответ от имени группы...', 'Спасибо! Завтра снимем ещё.');

/** Searches a comment and opens its author: a small phone shows only the first comments. */
const openAuthor = (words: string, name: string) => [
  ...recent,
  'Поиск по комментариям',
  type('Поиск по тексту', words),
  name,
];

/**
 * Also the start of `vk-comments`, which opens the comments on that person's page.
 */
const photographer = openAuthor('камерой', 'Артём Никитин');

/**
 * `vk-wall-editor` takes the second post, as `nth` counts from 0. In `thread-keyboard` the
 * keyboard opens after the text is typed, so the photo shows how the filled field fits above it.
 */
export const wallScreens: Screen[] = [
  { name: 'wall', steps: ['Стена'] },
  { name: 'wall-failed', steps: [fail('POST', '/vk/proxy'), restart, 'Стена', pause] },
  { name: 'wall-kinds', data: withoutTexts, steps: ['Стена'] },
  { name: 'wall-menu', steps: ['Стена', 'Действия с записью'] },
  {
    name: 'vk-wall-editor',
    steps: [
      'Стена',
      (page) => page.getByRole('button', { name: 'Действия с записью' }).nth(1).click(),
      'Редактировать',
    ],
  },
  { name: 'vk-pinned', steps: ['Le', 'Закреп', pause] },
  { name: 'vk-pinned-side', steps: ['Le', 'Закреп', pause], landscape: true },
  { name: 'vk-suggested', steps: ['Гараж', open('Предложенные'), row('Ещё'), 'Редактировать'] },
  { name: 'vk-postponed', steps: ['Гараж', open('С таймером'), openPostponed] },
  { name: 'wall-timer', steps: ['Стена', 'Действия с записью', 'Удалить по таймеру'] },
  { name: 'wall-stats', steps: ['Стена', 'Действия с записью', 'Статистика'] },
  { name: 'wall-sort', steps: ['Стена', 'Действия со стеной', 'Сортировка', 'Лайки'] },
  {
    name: 'wall-search',
    steps: ['Стена', 'Действия со стеной', 'Поиск по стене', type('Поиск по стене', 'мо')],
  },
  { name: 'thread', steps: ['Стена', 'Комментарии: 3', pause] },
  {
    name: 'thread-answer',
    steps: ['Стена', 'Комментарии: 3', 'Ответить', type('Написать комментарий...', 'Спасибо!')],
  },
  {
    name: 'thread-keyboard',
    steps: [
      ...['Стена', 'Комментарии: 3', 'Ответить'],
      ...[type('Написать комментарий...', 'За мысом, в десяти минутах от пристани'), openKeyboard],
    ],
  },
  { name: 'comments', steps: recent },
  { name: 'comments-answer', steps: [...recent, 'Ответить', typedAnswer] },
  { name: 'comments-none', steps: recent, data: { ...connectedAccount(), vk: { comments: [] } } },
  { name: 'vk-person', steps: photographer },
  { name: 'vk-closed', steps: openAuthor('предупредили', 'Екатерина Белова') },
  { name: 'vk-community', steps: [...recent, 'Запись: Закат сегодня', 'Город у моря'] },
  { name: 'vk-comments', steps: [...photographer, 'Комментарии: 2'] },
];
