/*
 * Adds a community by its address, gives it a key, and checks that both reach the service in one
 * save. Opening the form skips the adding if it was done before, then writes the key into the
 * community's row. The other devices in this journey save older settings or add a community of
 * their own, and the check allows for that extra one.
 */
import { expect } from '@playwright/test';
import type { Settings } from '@/records/settings/settings';
import type { TestAccount } from '../../../../service/testing/testAccount';
import { communityKey } from '../../../../service/vk/demoKeys';
import type { Journey } from '../../Journey';
import { savesOlderSettings } from '../../otherPhones';
import type { User } from '../../User';

/**
 * Made for id 77, the same id as in the address typed below.
 */
const key = communityKey(77);

/**
 * The name also matches as part of a longer one, so the text filter keeps only a button that shows
 * an id or the unsaved mark.
 */
const row = ({ page }: User) =>
  page.getByRole('button', { name: 'Кино' }).filter({ hasText: /id\s|не сохранено/ });

/**
 * Turns each group into a pair such as ['Кино', true], where the second value tells whether the
 * stored key is the expected one.
 */
const keys = async (account: TestAccount) => {
  const { groups } = await account.request<Settings>('GET', '/settings');
  return groups.map(({ display_name, community_token }) => [display_name, community_token === key]);
};

/** Adds a community together with its key. */
export const journey: Journey = {
  open: async (user) => {
    await user.press('Ещё');
    await user.press('Сообщества VK');
    // Adding again would put a second "Кино" into the form.
    if (!user.hasTyped('Кино')) {
      await user.press('Добавить сообщество');
      await user.type('ID или ссылка VK', 'https://vk.com/club77');
      await user.type('Название', 'Кино');
      await user.press('Добавить');
    }
    await user.press(row(user));
    await user.write('Ключ сообщества', key);
  },
  press: (user) => user.press('Сохранить'),
  done: async (user) => user.heard('Настройки сохранены'),
  truth: async ({ account }) => {
    const held = await keys(account);
    // A pair with false would mean the community was saved without its key, and two pairs that it
    // was added twice.
    expect(held.filter(([name]) => name === 'Кино')).toEqual([['Кино', true]]);
    // Not an exact number: with "Театр" from the other device there is one more.
    expect(held.length).toBeGreaterThanOrEqual(4);
  },
  others: {
    ...savesOlderSettings,
    'another device adds one too': async ({ account }) => {
      const { groups } = await account.request<Settings>('GET', '/settings');
      const added = { group_id: '88', display_name: 'Театр' };
      await account.request('POST', '/settings', { groups: [...groups, added] });
    },
  },
};
