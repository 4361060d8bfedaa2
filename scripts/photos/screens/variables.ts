/*
 * Photographs the variables of a post and the sensors that feed them. The first screens open the
 * variables from a new post, from the pinned one and from a preview; the others start from
 * `narodmon`. `rename` and `remove` press buttons of a single variable, {ветер}, so they need that
 * page open and the variable in the account.
 */
import type { Page } from '@playwright/test';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { open, type Screen, scrollTo, type } from '../Screen';

const narodmon = ['Ещё', 'Инструменты', 'Народмон'];

/** A post with variables. */
const morning = (page: Page) => page.getByRole('button', { name: 'Открыть запись' }).nth(1).click();
/**
 * The name includes the variable, as each has such a button of its own.
 */
const rename = (page: Page) => page.getByRole('button', { name: 'Переименовать {ветер}' }).click();
const remove = (page: Page) => page.getByRole('button', { name: 'Удалить {ветер}' }).click();

export const variableScreens: Screen[] = [
  { name: 'variables-sheet', steps: ['Гараж', 'Создать запись', 'Переменные'] },
  { name: 'variables-pin', steps: ['Закреп', 'Переменные'] },
  {
    name: 'variables-preview',
    steps: ['Гараж', open('С таймером'), morning, 'Предпросмотр'],
  },
  { name: 'narodmon', steps: narodmon },
  {
    name: 'narodmon-found',
    steps: [
      ...narodmon,
      type('ID устройства', '12345, 67890'),
      'Найти датчики',
      scrollTo('Синхронизировать'),
    ],
  },
  { name: 'narodmon-rename', steps: [...narodmon, rename] },
  { name: 'narodmon-delete', steps: [...narodmon, remove] },
  { name: 'narodmon-empty', data: connectedAccount(), steps: narodmon },
];
