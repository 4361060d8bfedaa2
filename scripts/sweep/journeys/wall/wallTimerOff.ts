import { expect } from '@playwright/test';
import { inHours } from '../../../../e2e/garageTab';
import { TOWN } from '../../../../service/demo/communities';
import { findPostMenu, onWall } from '../../accountContent';
import type { Journey } from '../../Journey';

const path = '/vk/wall-delete-timers';

/** Cancels the scheduled deletion of a post: a timer that stayed would delete it after all. */
export const journey: Journey = {
  data: () => onWall('Афиша', 'Каток'),
  before: (account) =>
    account.request('POST', path, {
      group_id: String(TOWN),
      owner_id: -TOWN,
      post_id: 2,
      delete_at: inHours(5),
      post_text: 'Каток',
    }),
  open: async (user) => {
    await user.press('Стена');
    await user.press(findPostMenu(user, 'Каток'));
  },
  press: async (user) => {
    await user.press('Отменить таймер удаления');
    await user.press('Отменить таймер');
  },
  done: async (user) => user.heard('Таймер удаления отменен'),
  truth: async ({ account }) => {
    const timers = await account.request<{ status: string }[]>('GET', `${path}?group_id=${TOWN}`);
    expect(timers.map(({ status }) => status)).toEqual(['canceled']);
  },
};
