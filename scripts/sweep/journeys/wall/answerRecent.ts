/*
 * Answers a reader's comment from the wall's list of recent comments, in the community's name.
 */
import { expect } from '@playwright/test';
import { TOWN } from '../../../../service/demo/communities';
import { asked, saidUnder } from '../../accountContent';
import type { Journey } from '../../Journey';

const text = 'С десяти до шести';

/** Answers a comment in the list of recent comments. */
export const journey: Journey = {
  data: () => asked('Когда открыто?'),
  open: async (user) => {
    await user.press('Стена');
    await user.press('Действия со стеной');
    await user.press('Комментарии');
    await user.press('Ответить');
    await user.write('Ответ от имени группы...', text);
  },
  press: (user) => user.press('Отправить'),
  done: async (user) => user.heard('Ответ отправлен'),
  // Entries are pairs of author and text, in order: the question by the reader, then the answer by
  // the community. An answer sent twice would add a third pair.
  truth: async ({ account }) =>
    expect(await saidUnder(account)).toEqual([
      ['a reader', 'Когда открыто?'],
      [TOWN, text],
    ]),
};
