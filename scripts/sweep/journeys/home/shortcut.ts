/*
 * Creates a link shortcut through the form on the home screen and checks what the service has
 * stored, label and address together. Another device may add a shortcut of its own meanwhile,
 * which must not disturb the result.
 */
import { expect } from '@playwright/test';
import type { Page } from '@/records/base';
import type { Shortcut } from '@/records/shortcuts';
import type { Journey } from '../../Journey';

const url = 'https://example.com/afisha';

/** Puts a link on the home screen. */
export const journey: Journey = {
  open: async (user) => {
    await user.press('Добавить ярлык');
    await user.findsTheApp('Назад');
    // What was typed before is there again, and with it the type.
    if (!(await user.sees('Новый ярлык'))) await user.press(/^Ссылка/);
    await user.write('Название', 'Афиша');
    await user.write('URL', url);
  },
  press: (user) => user.press('Сохранить'),
  done: async (user) => user.heard('Ярлык создан'),
  truth: async ({ account }) => {
    const { items } = await account.request<Page<Shortcut>>('GET', '/shortcuts');
    // The rival's shortcut is recognised by its label and left out. A second 'Афиша' would stay in
    // the list and fail the comparison.
    const made = items.filter(({ label }) => label !== 'Корзина');
    expect(made.map(({ label, params }) => [label, params])).toEqual([['Афиша', { url }]]);
  },
  others: {
    'another device adds one too': ({ account }) =>
      account.request('POST', '/shortcuts', { shortcut_type: 'trash', label: 'Корзина' }),
  },
};
