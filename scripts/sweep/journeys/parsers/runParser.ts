/*
 * Starts an existing parser by hand from the list of parsers and counts what it leaves in the
 * garage.
 */
import { expect } from '@playwright/test';
import { connectedAccount } from '../../../../service/demo/connectedAccount';
import { garage } from '../../accountContent';
import type { Journey } from '../../Journey';

/** Runs a parser, which adds posts to the garage. */
export const journey: Journey = {
  data: () => ({
    ...connectedAccount(),
    parsers: [{ name: 'Новости', source_url: 'https://example.com/news', cron: '0 9 * * *' }],
  }),
  open: async (user) => {
    await user.press('Ещё');
    await user.press('Парсеры');
  },
  press: async (user) => {
    await user.press('Запустить сейчас');
    await user.press('Запустить');
  },
  // The outcome may be heard as a message or be read from the parser's status on the page; either
  // one ends the wait.
  done: async (user) =>
    (await user.heard(/^(Парсинг завершён|Статус: успешно|Контент не изменился)/)) ||
    user.sees(/^Статус: успешно/),
  // Posts added twice would exceed three.
  truth: async ({ account }) => expect(await garage(account)).toHaveLength(3),
};
