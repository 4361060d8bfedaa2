/*
 * Resets VK together with the communities, and checks that the stored settings list no group.
 */
import { expect } from '@playwright/test';
import type { Journey } from '../../Journey';
import { savesOlderSettings } from '../../otherPhones';

export const journey: Journey = {
  open: async (user) => {
    await user.press('Ещё');
    await user.press(/^Аккаунт/);
  },
  // The first button only leads to the second, shorter one, which carries out the reset.
  press: async (user) => {
    await user.press('Сбросить ВК и сообщества');
    await user.press('Сбросить');
  },
  done: async (user) => user.heard('Подключение ВКонтакте сброшено'),
  truth: async ({ account }) =>
    expect(await account.request('GET', '/settings')).toMatchObject({ vk_token: '', groups: [] }),
  others: savesOlderSettings,
};
