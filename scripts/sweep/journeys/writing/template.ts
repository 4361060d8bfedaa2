import { expect } from '@playwright/test';
import type { Page } from '@/records/base';
import type { Template } from '@/records/posts/templates';
import type { TestAccount } from '../../../../service/testing/testAccount';
import type { Journey } from '../../Journey';
import { openTools } from '../../openTools';

const held = async (account: TestAccount) => {
  const { items } = await account.request<Page<Template>>('GET', '/templates');
  return items.map(({ title, text }) => [title, text]);
};

/** Writes a new template. */
export const journey: Journey = {
  open: async (user) => {
    await openTools(user);
    await user.press('Шаблоны');
    await user.press('Создать шаблон');
    await user.write('Название', 'Афиша');
    await user.write('Текст', 'Куда сходить на неделе');
  },
  press: (user) => user.press('Сохранить'),
  done: async (user) => user.heard('Шаблон создан'),
  truth: async ({ account }) =>
    expect((await held(account)).filter(([title]) => title === 'Афиша')).toEqual([
      ['Афиша', 'Куда сходить на неделе'],
    ]),
  others: {
    'another device adds one too': ({ account }) =>
      account.request('POST', '/templates', { title: 'Итоги', text: 'Итоги недели' }),
  },
};
