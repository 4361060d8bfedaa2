import { expect } from '@playwright/test';
import type { Settings } from '@/records/settings/settings';
import type { Journey } from '../../Journey';

const login = 'Войти через ВКонтакте';

export const journey: Journey = {
  data: () => ({}),
  open: async (user) => {
    await user.press('Гараж');
    await user.press('Создать запись');
    await user.press(login);
    await user.press('Что увидите');
  },
  press: async (user) => {
    const opened = user.context.waitForEvent('page', { timeout: 4000 }).catch(() => undefined);
    await user.press(login);
    const vk = await opened;
    try {
      for (const answer of ['Разрешить', 'Да, это я'])
        await vk?.getByRole('button', { name: answer }).tap({ timeout: 5000 });
    } catch {
      // VK's own pages can fail as well: the user closes them and begins again.
      await vk?.close();
    }
  },
  done: (user) => user.sees('Это не я'),
  others: {
    // Its save brings back the settings from before the login.
    'another phone saves its older settings': ({ account }) =>
      account.request('POST', '/settings', { vk_token: '' }),
  },
  truth: async ({ account }) => {
    const { vk_auth, vk_token } = await account.request<Settings>('GET', '/settings');
    expect(vk_auth?.name).toBe('Анна Смирнова');
    expect(vk_token).not.toBe('');
  },
};
