import { expect } from '@playwright/test';
import type { Page } from '@/records/base';
import type { Template } from '@/records/posts/templates';
import { connectedAccount } from '../../../../service/demo/connectedAccount';
import type { TestAccount } from '../../../../service/testing/testAccount';
import type { Journey } from '../../Journey';
import { openTools } from '../../openTools';

const held = async (account: TestAccount) =>
  (await account.request<Page<Template>>('GET', '/templates')).items;

/** Changes the text of a template. */
export const journey: Journey = {
  data: () => ({
    ...connectedAccount(),
    templates: [{ title: 'Афиша', text: 'Куда сходить' }],
  }),
  open: async (user) => {
    await openTools(user);
    await user.press('Шаблоны');
    await user.press(/^Афиша/);
    await user.write('Текст', 'Куда сходить на неделе');
  },
  press: (user) => user.press('Сохранить'),
  done: async (user) => user.heard('Шаблон обновлён'),
  truth: async ({ account }) =>
    expect((await held(account)).map(({ text }) => text)).toEqual(['Куда сходить на неделе']),
  others: {
    'another device gives it another name': async ({ account }) => {
      const [template] = await held(account);
      await account.request('PATCH', `/templates/${template?.id}`, { title: 'Афиша недели' });
    },
  },
};
