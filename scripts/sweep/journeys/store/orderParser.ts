import { expect } from '@playwright/test';
import { connectedAccount } from '../../../../service/demo/connectedAccount';
import type { Journey } from '../../Journey';
import { getOrders, openStore } from '../../orders';

const source_url = 'https://rynok.ru';
const before = { source_url, request_details: 'Цены на рыбу', status: 'cancelled' };

/** Orders a parser that looks like one of last year: ordered twice, it would be paid for twice. */
export const journey: Journey = {
  data: () => ({ ...connectedAccount(), orders: [before] }),
  open: async (user) => {
    await openStore(user);
    if (user.isBack && (await getOrders(user)).length === 2) {
      // What has arrived after all is not offered again.
      await user.finds('Ссылка на сайт', '');
      return;
    }
    await user.write('Ссылка на сайт', source_url);
    await user.write('Что собирать (новости, афиша, цены…) и куда публиковать', 'Цены на рыбу');
  },
  press: (user) => user.press('Отправить заявку'),
  done: async (user) => user.heard(/^Заявка .*(отправлена|дошла)/),
  truth: async (user) =>
    expect((await getOrders(user)).map(({ status }) => status)).toEqual(['requested', 'cancelled']),
};
