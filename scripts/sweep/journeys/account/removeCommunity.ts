/*
 * Removes one community in the form, saves, and checks that the others are still stored. Removal
 * and saving are separate steps, so an unsaved removal can be picked up where it was left.
 */
import { expect } from '@playwright/test';
import type { Settings } from '@/records/settings/settings';
import type { Journey } from '../../Journey';
import { savesOlderSettings } from '../../otherPhones';

export const journey: Journey = {
  open: async (user) => {
    await user.press('Ещё');
    await user.press('Сообщества VK');
    // The visibility check below doesn't wait. Without this line a screen still loading would look
    // as if the community were already removed, and nothing would be deleted.
    await user.findsTheApp('Добавить сообщество');
    const listed = user.page.getByRole('button').filter({ hasText: /^Тёплая кухня.*id\s/ });
    // After a restart the removal is still in the form, and only has to be saved.
    if (!(await listed.isVisible())) return;
    await user.press(listed);
    await user.press('Удалить сообщество');
    await user.press('Удалить');
  },
  press: (user) => user.press('Сохранить'),
  done: async (user) => user.heard('Настройки сохранены'),
  truth: async ({ account }) => {
    const { groups } = await account.request<Settings>('GET', '/settings');
    const names = groups.map(({ display_name }) => display_name);
    // "Театр" may come from the other device, so it is left out. The two remaining names must be
    // there in this order.
    expect(names.filter((name) => name !== 'Театр')).toEqual([
      'Город у моря',
      'Приют «Добрая лапа»',
    ]);
  },
  others: {
    ...savesOlderSettings,
    'another device adds one': async ({ account }) => {
      const { groups } = await account.request<Settings>('GET', '/settings');
      const added = { group_id: '88', display_name: 'Театр' };
      // Sends the list just read plus one, so this device drops nothing it knew of.
      await account.request('POST', '/settings', { groups: [...groups, added] });
    },
  },
};
