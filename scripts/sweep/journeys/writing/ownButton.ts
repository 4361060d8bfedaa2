import { expect } from '@playwright/test';
import type { Settings } from '@/records/settings/settings';
import type { TestAccount } from '../../../../service/testing/testAccount';
import type { Journey } from '../../Journey';
import { openTools } from '../../openTools';

const theirs = { label: 'Эмодзи', prompt: 'Добавь эмодзи' };

const held = async (account: TestAccount) =>
  (await account.request<Settings>('GET', '/settings')).ai_custom_buttons;

/** Creates an AI button. */
export const journey: Journey = {
  open: async (user) => {
    await openTools(user);
    await user.press('Кнопки под текстовым вводом');
    // After a restart the new button is still in the unsaved settings.
    if (user.isBack && (await user.sees('Вопрос'))) return;
    await user.press('Создать кнопку');
    await user.write('Название', 'Вопрос');
    await user.write('Промт', 'Задай вопрос читателям');
  },
  press: (user) => user.press('Сохранить'),
  done: async (user) => user.heard('Кнопка создана') || user.heard('Настройки сохранены'),
  truth: async ({ account }) =>
    expect((await held(account)).filter(({ label }) => label !== theirs.label)).toEqual([
      { label: 'Вопрос', prompt: 'Задай вопрос читателям', enabled: true },
    ]),
  others: {
    'another device adds one too': async ({ account }) =>
      account.request('POST', '/settings', {
        ai_custom_buttons: [...(await held(account)), theirs],
      }),
  },
};
