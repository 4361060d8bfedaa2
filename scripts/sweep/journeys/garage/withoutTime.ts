/*
 * Takes the timer off a scheduled post, while another device may send that post at once. The check
 * accepts either outcome, but not a mixture of both.
 */
import { expect } from '@playwright/test';
import { inHours } from '../../../../e2e/garageTab';
import { TOWN } from '../../../../service/demo/communities';
import { garage, onePost, postPath, walls } from '../../accountContent';
import type { Journey } from '../../Journey';

const text = 'Салют в девять';

export const journey: Journey = {
  // Thirty hours ahead, so the post's own time doesn't come during the journey.
  data: () => onePost(text, { status: 'scheduled', scheduled_at: inHours(30) }),
  open: async (user) => {
    await user.press('Гараж');
    await user.unfold('С таймером');
  },
  press: (user) => user.press(user.page.getByText('сбросить')),
  done: (user) => user.sees('Без таймера'),
  truth: async ({ account }) => {
    // If the post was published meanwhile, it must not return to the garage.
    const isOut = (await walls(account, text)).length > 0;
    if (isOut) expect(await walls(account, text)).toEqual([TOWN]);
    // A published post leaves the garage empty. Otherwise it stays there once, as pending.
    expect(await garage(account)).toEqual(isOut ? [] : [[text, TOWN, 'pending']]);
  },
  others: {
    'another device sends it': ({ account }) => account.request('POST', `${postPath}/send-now`),
  },
};
