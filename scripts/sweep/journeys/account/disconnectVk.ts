/*
 * Disconnects VK from the settings screen and checks that the service holds no VK sign-in
 * afterwards, even if another phone saves older settings.
 */
import { expect } from '@playwright/test';
import type { Journey } from '../../Journey';
import { savesOlderSettings } from '../../otherPhones';

const disconnect = 'Отключить ВКонтакте';

export const journey: Journey = {
  open: async (user) => {
    await user.press('Ещё');
    await user.press(/^Вход ВКонтакте/);
  },
  // Both steps have the same label, and the journey needs both presses.
  press: async (user) => {
    await user.press(disconnect);
    await user.press(disconnect);
  },
  done: (user) => user.sees('Войти через ВКонтакте'),
  truth: async ({ account }) =>
    expect(await account.request('GET', '/settings')).toMatchObject({
      vk_token: '',
      vk_auth: null,
    }),
  others: savesOlderSettings,
};
