import type { Page } from '@playwright/test';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { pause, type Screen, type } from '../Screen';

const inbox = ['Стена', 'Действия со стеной', 'Сообщения сообществу'];
const chat = [...inbox, /* Sends everything that VK lets people send. */ 'Дмитрий Волков'];

/** Scrolls back to older messages. */
const back = (points: number) => async (page: Page) => {
  await page.waitForTimeout(500);
  await page.evaluate((points) => {
    // The newest message stands at the beginning of a list that is drawn upside down.
    const list = [...document.querySelectorAll('div')].find(
      (each) =>
        each.clientHeight > 200 &&
        each.scrollHeight > each.clientHeight + 1 &&
        getComputedStyle(each).transform === 'matrix(1, 0, 0, -1, 0, 0)',
    );
    list?.scrollBy(0, points);
  }, points);
  await page.waitForTimeout(500);
};

export const messagesScreens: Screen[] = [
  { name: 'messages', steps: inbox },
  { name: 'messages-menu', steps: [...inbox, 'Действия с диалогом: Артём Никитин'] },
  {
    name: 'messages-no-key',
    steps: inbox,
    data: connectedAccount({ groups: [{ group_id: '187320455', display_name: 'Город у моря' }] }),
  },
  { name: 'chat', steps: chat },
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
