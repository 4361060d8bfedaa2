import { expect } from '@playwright/test';
import { inHours } from '../../../../e2e/garageTab';
import { TOWN } from '../../../../service/demo/communities';
import { garage, onePost, postPath, walls } from '../../held';
import type { Journey } from '../../Journey';

const text = 'Салют в девять';

export const journey: Journey = {
  data: () => onePost(text, { status: 'scheduled', scheduled_at: inHours(30) }),
  open: async (user) => {
    await user.press('Гараж');
    await user.unfold('С таймером');
  },
  press: (user) => user.press(user.page.getByText('сбросить')),
  done: (user) => user.sees('Без таймера'),
  truth: async ({ account }) => {
    // What is out stays out, and is never made to wait again.
    const isOut = (await walls(account, text)).length > 0;
    if (isOut) expect(await walls(account, text)).toEqual([TOWN]);
    expect(await garage(account)).toEqual(isOut ? [] : [[text, TOWN, 'pending']]);
  },
  others: {
    'another device sends it': ({ account }) => account.request('POST', `${postPath}/send-now`),
  },
};
