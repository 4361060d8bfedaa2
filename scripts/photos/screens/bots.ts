import type { Page } from '@playwright/test';
import { answer } from '../../../e2e/user';
import { KITCHEN, SHELTER } from '../../../service/demo/communities';
import { connectedAccount, connectedGroups } from '../../../service/demo/connectedAccount';
import { down, pause, row, type Screen, scrollTo } from '../Screen';

const bots = ['Ещё', 'Бот-секретарь'];
const toggle = (page: Page) =>
  page.getByRole('switch', { name: 'Бот отвечает в сообщениях' }).click();

const groups = connectedGroups();

/** One community without a key, and one that is known by its short name only. */
const unready = connectedAccount({
  secretary_bot_enabled: true,
  groups: groups.map((group) => ({
    ...group,
    ...(group.group_id === String(KITCHEN) && { community_token: '' }),
    ...(group.group_id === String(SHELTER) && { group_id: 'dobraya_lapa' }),
  })),
});

const town = [...bots, row('Город у моря')];
const expand = (label: string) => `Развернуть кнопку меню «${label}»`;
/** The question with buttons, whose first one has its continuation open. */
const choice = [
  ...town,
  expand('Частые вопросы'),
  'Изменить вопрос 1: Что вас интересует?',
  'Что дальше у варианта 1',
];
const message = (page: Page) =>
  page.getByRole('button', { name: 'Сообщение бота, нажмите чтобы изменить' }).first().click();

const terms = (page: Page) =>
  page.getByRole('button').filter({ hasText: 'Размещаем рекламу' }).click();

export const botScreens: Screen[] = [
  { name: 'bot-chat', steps: [...town, pause] },
  { name: 'bot-chat-on', steps: [...town, '📣 Реклама', pause] },
  { name: 'bot-message', steps: [...town, message] },
  { name: 'bot-terms', steps: [...town, '📣 Реклама', pause, terms] },
  { name: 'bot-templates', steps: [...town, '+ Из шаблона'] },
  { name: 'bot-button', steps: [...town, expand('Реклама')] },
  { name: 'bot-button-end', steps: [...town, expand('Частые вопросы'), down] },
  { name: 'bot-step-types', steps: [...town, expand('Частые вопросы'), '+ Шаг'] },
  { name: 'bot-choice', steps: choice },
  {
    name: 'bot-unasked',
    steps: [
      ...town,
      expand('Частые вопросы'),
      '+ Шаг',
      'Вопрос — ответ текстом',
      'Готово',
      scrollTo('+ Шаг'),
    ],
  },
  {
    name: 'bot-no-questions',
    steps: [
      ...town,
      '+ Своя кнопка',
      'Удалить вопрос 1',
      (page) => answer(page, 'Удалить вопрос'),
      scrollTo('Ответ в конце'),
    ],
  },
  { name: 'bots', steps: bots },
  { name: 'bots-on', steps: [...bots, row('Город у моря'), 'Как бот себя ведёт'] },
  { name: 'bots-never', steps: [...bots, row('Тёплая кухня')] },
  {
    name: 'bots-own',
    steps: [...bots, row('Тёплая кухня'), '+ Своя кнопка', scrollTo('Включить бота')],
  },
  { name: 'bots-switched', steps: [...bots, row('Тёплая кухня'), toggle] },
  { name: 'bots-no-key', data: unready, steps: [...bots, row('Тёплая кухня')] },
  { name: 'bots-no-number', data: unready, steps: [...bots, row('Приют «Добрая лапа»')] },
  { name: 'bots-journal', steps: [...bots, row('Город у моря'), 'Что делали люди →'] },
  { name: 'bots-journal-end', steps: [...bots, row('Город у моря'), 'Что делали люди →', down] },
  { name: 'bots-journal-empty', steps: [...bots, row('Тёплая кухня'), 'Что делали люди →'] },
  {
    name: 'bots-journal-off',
    data: connectedAccount({ secretary_bot_enabled: true }),
    steps: [...bots, row('Город у моря'), 'Что делали люди →'],
  },
];
