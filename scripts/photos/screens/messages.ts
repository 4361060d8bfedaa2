/*
 * Photographs the messages of a community, from the list of dialogues to a single chat and its
 * menus. `inbox` leads to the list and `chat` goes one press further, into one dialogue. Functions
 * among the steps do what a label can't: `back` scrolls the history, and `onMethod` puts an answer
 * in the place of VK's, for which it must stand before the step that causes the request.
 */
import type { Page } from '@playwright/test';
import { answer } from '../../../e2e/user';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { pause, type Screen, type } from '../Screen';

const inbox = ['Стена', 'Действия со стеной', 'Сообщения сообществу'];
const chat = [...inbox, /* Sends everything that VK lets people send. */ 'Дмитрий Волков'];

/** Scrolls back to older messages. */
const back = (points: number) => async (page: Page) => {
  // Lets the list settle first, as its height is measured next.
  await page.waitForTimeout(500);
  // `points` is passed as an argument because the function runs in the browser and can't see the
  // outer variable.
  await page.evaluate((points) => {
    // The newest message stands at the beginning of a list that is drawn upside down.
    const list = [...document.querySelectorAll('div')].find(
      (each) =>
        each.clientHeight > 200 &&
        each.scrollHeight > each.clientHeight + 1 &&
        getComputedStyle(each).transform === 'matrix(1, 0, 0, -1, 0, 0)',
    );
    // The flipped list starts at the newest message, so a positive distance leads to older ones:
    // three calls with 700 ask for 2100 points in all. Without a matching list nothing moves and
    // no error is thrown.
    list?.scrollBy(0, points);
  }, points);
  await page.waitForTimeout(500);
};

/** Answers a method of VK, or with no answer leaves it running. */
const onMethod = (method: string, reply?: object) => (page: Page) =>
  page.route('**/vk/proxy', async (route) => {
    // Methods share one address and differ only in the body, so the others are sent on to the
    // network.
    if (route.request().postDataJSON().method !== method) return route.continue();
    // Without a reply the route is neither fulfilled nor continued. The request stays open, which
    // holds `chat-clearing` in the middle of its work.
    if (reply) await route.fulfill({ json: reply });
  });
const refusal = { error: { error_code: 5, error_msg: 'User authorization failed' } };

export const messagesScreens: Screen[] = [
  { name: 'messages', steps: inbox },
  { name: 'messages-menu', steps: [...inbox, 'Действия с диалогом: Артём Никитин'] },
  {
    name: 'messages-no-key',
    steps: inbox,
    data: connectedAccount({ groups: [{ group_id: '187320455', display_name: 'Город у моря' }] }),
  },
  {
    name: 'messages-key-refused',
    steps: [onMethod('messages.getConversations', refusal), ...inbox, pause],
  },
  { name: 'chat', steps: chat },
  {
    name: 'chat-clearing',
    steps: [
      onMethod('messages.deleteConversation'),
      ...chat,
      'Действия с диалогом',
      'Очистить историю',
      (page) => answer(page, 'Очистить'),
    ],
  },
  { name: 'chat-2', steps: [...chat, back(700)] },
  { name: 'chat-3', steps: [...chat, back(700), back(700)] },
  { name: 'chat-4', steps: [...chat, back(700), back(700), back(700)] },
  { name: 'chat-menu', steps: [...chat, 'Действия с диалогом'] },
  { name: 'chat-message', steps: [...chat, 'Действия с сообщением'] },
  { name: 'chat-photos', steps: [...chat, 'Действия с диалогом', 'Показать вложения', pause] },
  {
    name: 'chat-search',
    steps: [
      ...chat,
      'Действия с диалогом',
      'Поиск по диалогу',
      type('Поиск по диалогу', 'фестиваль'),
    ],
  },
  {
    name: 'chat-refused',
    steps: [
      ...inbox,
      'Тимур Каримов',
      type('Сообщение...', 'Всё-таки спасибо за отзыв'),
      'Отправить сообщение',
    ],
  },
];
