import { expect } from '@playwright/test';
import { TOWN } from '../../../../service/demo/communities';
import { asked, saidUnder } from '../../accountContent';
import type { Journey } from '../../Journey';

const text = 'С десяти до шести';

/** Answers a comment on the page of its post. */
export const journey: Journey = {
  data: () => asked('Когда открыто?'),
  open: async (user) => {
    await user.press('Стена');
    await user.press(/^Комментарии: \d+, .*Афиша/);
    // After a restart the draft of the answer is open already.
    if (!user.hasTyped(text)) await user.press('Ответить');
    await user.write('Написать комментарий...', text);
  },
  press: (user) => user.press('Отправить'),
  done: async (user) => user.heard('Ответ отправлен'),
  truth: async ({ account }) =>
    expect(await saidUnder(account)).toEqual([
      ['a reader', 'Когда открыто?'],
      [TOWN, text],
    ]),
};
