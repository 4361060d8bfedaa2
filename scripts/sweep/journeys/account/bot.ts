/*
 * Switches on the secretary bot of one community through the app, then checks what the service
 * stored. The account starts connected with the bot feature enabled, and the saved message ends
 * the journey on screen. The final check reads the settings by request, so it doesn't depend on
 * what the screen shows.
 */
import { expect } from '@playwright/test';
import type { Settings } from '@/records/settings/settings';
import { TOWN } from '../../../../service/demo/communities';
import { connectedAccount } from '../../../../service/demo/connectedAccount';
import type { Journey } from '../../Journey';

/** Switches a bot on and saves it. */
export const journey: Journey = {
  data: () => connectedAccount({ secretary_bot_enabled: true, ord_api_token: 'ord' }),
  async open(user) {
    await user.press('Ещё');
    await user.press('Бот-секретарь');
    await user.press('Город у моря');
  },
  async press(user) {
    const title = { name: 'Бот отвечает в сообщениях', checked: false };
    // A repeated press can find the switch already on but unsaved. Only the save is left then.
    const isOnUnsaved = await user.sees('Бот начнёт отвечать, когда вы нажмёте «Сохранить»');
    if (!isOnUnsaved) await user.press(user.page.getByRole('switch', title));
    await user.press('Сохранить');
  },
  done: async (user) => user.heard('Настройки сохранены'),
  async truth({ account }) {
    const { groups } = await account.request<Settings>('GET', '/settings');
    // If the town is missing, the empty object makes the expectation fail on undefined values
    // instead of a destructuring error.
    const { bot_enabled, bot } = groups.find(({ group_id }) => group_id === String(TOWN)) ?? {};
    // Extra fields are ignored, but an array has to match in length and order: exactly these two
    // buttons.
    expect({ bot_enabled, bot }).toMatchObject({
      bot_enabled: true,
      bot: { scenarios: [{ label: 'Реклама' }, { label: 'Предложить новость' }] },
    });
  },
};
