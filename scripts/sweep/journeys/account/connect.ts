/*
 * Connects the first community of an account that has none, starting from the attempt to create a
 * post. The journey ends on the post editor, and the stored settings must then list that community
 * once.
 */
import { expect } from '@playwright/test';
import type { Settings } from '@/records/settings/settings';
import { TOWN } from '../../../../service/demo/communities';
import { connectedAccount } from '../../../../service/demo/connectedAccount';
import type { TestAccount } from '../../../../service/testing/testAccount';
import type { Journey } from '../../Journey';

const settings = (account: TestAccount) => account.request<Settings>('GET', '/settings');

export const journey: Journey = {
  data: () => connectedAccount({ groups: [] }),
  open: async (user) => {
    await user.press('Гараж');
    await user.press('Создать запись');
    await user.press('Добавить сообщество');
    await user.tick('Город у моря');
  },
  // The button has one of two labels. The first may go on after these words, the second must match
  // as a whole.
  press: (user) => user.press(/^Подключить выбранные|^Далее$/),
  done: (user) => user.sees('Креатив'),
  truth: async ({ account }) => {
    const { groups } = await settings(account);
    // Compares the whole list, so the community may not appear twice even if another device
    // connected it as well.
    expect(groups.map(({ group_id }) => group_id)).toEqual([String(TOWN)]);
  },
  others: {
    'another device connects it': async ({ account }) => {
      const groups = [{ group_id: String(TOWN), display_name: 'Город у моря' }];
      // Spreads the settings as just read and replaces only the groups, so the other fields go
      // back unchanged.
      await account.request('POST', '/settings', { ...(await settings(account)), groups });
    },
  },
};
