import type { Page } from '@playwright/test';
import { down, type Screen, type } from '../Screen';

const townCard = (page: Page) =>
  page.getByRole('button', { name: 'Город у моря' }).filter({ hasText: 'id ' }).click();

const rules = ['Ещё', 'Сообщества VK', townCard, 'Модератор'];
const banned = [...rules, 'Чёрный список'];
const journal = [...rules, 'Журнал'];

const find = [
  'Добавить в чёрный список',
  type('Ссылка на страницу ВКонтакте', 'vk.com/id101200304'),
  'Найти',
];

export const guardScreens: Screen[] = [
  { name: 'guard-row', steps: ['Ещё', 'Сообщества VK', townCard, down] },
  { name: 'guard-rules', steps: rules },
  { name: 'guard-words', steps: [...rules, down] },
  { name: 'guard-action', steps: [...rules, 'Что делать с нарушителем'] },
  { name: 'guard-word', steps: [...rules, 'Настроить казин*'] },
  {
    name: 'guard-delete',
    steps: ['Стена', 'Комментарии: 3', 'Удалить комментарий: Сергей Лебедев', 'неделя'],
  },
  { name: 'guard-banned', steps: banned },
  { name: 'guard-add', steps: [...banned, ...find] },
  { name: 'guard-journal', steps: journal },
  { name: 'guard-journal-ban', steps: [...journal, 'Заблокировать'] },
];
