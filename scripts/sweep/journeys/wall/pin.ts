import { expect } from '@playwright/test';
import { TOWN } from '../../../../service/demo/communities';
import type { Journey } from '../../Journey';
import { journey as pinned } from './wallPin';

export const journey: Journey = {
  data: pinned.data,
  open: async (user) => {
    await user.press('Закреп');
    await user.write('Текст поста', 'Правила');
  },
  press: async (user) => {
    await user.press('Закрепить');
    await user.press('Закрепить');
  },
  done: async (user) => user.heard('Закреп обновлён'),
  truth: async ({ account }) =>
    expect((await account.wall(TOWN)).map(({ text, is_pinned }) => [text, is_pinned])).toEqual([
      ['Правила', 1],
      ['Афиша', undefined],
      ['Каток', undefined],
    ]),
};
