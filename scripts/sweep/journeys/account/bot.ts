import { expect } from '@playwright/test';
import type { Settings } from '@/records/settings/settings';
import { TOWN } from '../../../../service/demo/communities';
import { connectedAccount } from '../../../../service/demo/connectedAccount';
import type { Journey } from '../../Journey';
import type { User } from '../../User';

const botSwitch = ({ page }: User) =>
  page.getByRole('switch', { name: 'Бот отвечает в сообщениях' }).filter({ visible: true });

const isOn = async (user: User) => (await botSwitch(user).getAttribute('aria-checked')) === 'true';

/** Switches a bot on and saves it. */
export const journey: Journey = {
  data: () => connectedAccount({ secretary_bot_enabled: true, ord_api_token: 'ord' }),
  async open(user) {
    await user.press('Ещё');
    await user.press('Бот-секретарь');
    await user.press('Город у моря');
  },
  async press(user) {
    if (!(await isOn(user))) await user.press(botSwitch(user));
    if (await user.sees('Сохранить')) await user.press('Сохранить');
  },
  done: async (user) => user.heard('Настройки сохранены'),
  async truth({ account }) {
    const { groups } = await account.request<Settings>('GET', '/settings');
    const { bot_enabled, bot } = groups.find(({ group_id }) => group_id === String(TOWN)) ?? {};
    expect({ bot_enabled, bot }).toMatchObject({
      bot_enabled: true,
      bot: { scenarios: [{ label: 'Реклама' }, { label: 'Предложить новость' }] },
    });
  },
};
