import { expect } from '@playwright/test';
import { TOWN } from '../../../../service/demo/communities';
import { garage } from '../../accountContent';
import { openChat } from '../../chats';
import type { Journey } from '../../Journey';

export const journey: Journey = {
  open: openChat,
  press: async (user) => {
    await user.press('Действия с сообщением');
    await user.press('В Гараж');
  },
  done: async (user) => user.heard('Добавлено в Гараж'),
  truth: async ({ account }) =>
    expect(await garage(account)).toEqual([
      ['Есть фото вчерашнего салюта, кому прислать?', TOWN, 'pending'],
    ]),
};
