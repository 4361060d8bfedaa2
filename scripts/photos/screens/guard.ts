/*
 * Lists the screens of the comment guard to photograph: each has a name, the steps that lead to it
 * and, where needed, other account data. The shared paths grow from one another by spreading,
 * `rules` into `banned` and `journal`, so a renamed button on the way is changed in one place.
 * Steps are labels or functions that take the page, and their order matters: a refusal set with
 * `fail` must stand before the step that sends the request.
 */
import type { Page } from '@playwright/test';
import { KITCHEN, TOWN } from '../../../service/demo/communities';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { down, fail, pause, type Screen, townCard, type } from '../Screen';

const rules = ['Ещё', 'Сообщества VK', townCard, 'Модератор'];
const banned = [...rules, 'Чёрный список'];
const journal = [...rules, 'Журнал'];

const find = [
  'Добавить в чёрный список',
  type('Ссылка на страницу ВКонтакте', 'vk.com/id101200304'),
  'Найти',
];

/** Connected, but without a community's key; nothing has happened yet. */
const fresh = connectedAccount({
  groups: [{ group_id: String(TOWN), display_name: 'Город у моря' }],
});

/**
 * `evaluate` runs its function inside the browser, where `KITCHEN` doesn't exist, so the JSON is
 * built here and handed over as `push`. Assigning the location loads the app afresh with that
 * message in its address, which opens the journal without a press on any menu.
 */
const kitchen = (page: Page) =>
  page.evaluate(
    (push) => location.assign(`/?push=${push}`),
    JSON.stringify({ type: 'comment_guard', group_id: KITCHEN, tab: 'journal' }),
  );

/**
 * In `guard-unknown` the failure comes before `rules`, since the settings are asked for on the way
 * there.
 */
export const guardScreens: Screen[] = [
  { name: 'guard-row', steps: ['Ещё', 'Сообщества VK', townCard, down] },
  { name: 'guard-rules', steps: rules },
  { name: 'guard-words', steps: [...rules, down] },
  { name: 'guard-action', steps: [...rules, 'Что делать с нарушителем'] },
  { name: 'guard-word', steps: [...rules, 'Настроить казин*'] },
  {
    name: 'guard-delete',
    steps: ['Стена', 'Комментарии: 3', 'Удалить комментарий, Сергей Лебедев', 'неделя'],
  },
  { name: 'guard-banned', steps: banned },
  { name: 'guard-add', steps: [...banned, ...find] },
  {
    name: 'guard-add-refused',
    steps: [
      ...[...banned, ...find],
      fail('POST', '/vk/comment-guard/*/ban', {
        status: 403,
        json: { detail: 'ВК не дал прав на блокировку' },
      }),
      'Заблокировать на неделю',
    ],
  },
  {
    name: 'guard-unknown',
    steps: [fail('GET', '/vk/comment-guard/*/config', { status: 500 }), ...rules, pause],
  },
  { name: 'guard-journal', steps: journal },
  { name: 'guard-new', data: fresh, steps: rules },
  { name: 'guard-banned-none', data: fresh, steps: banned },
  { name: 'guard-observe', steps: [kitchen, pause] },
  { name: 'guard-journal-ban', steps: [...journal, 'Заблокировать'] },
];
