/*
 * Fills in the form for a new parser, with a source address and a target community, and checks
 * that the service holds it once. Another device may create a parser at the same time.
 */
import { expect } from '@playwright/test';
import type { Parser } from '@/records/parsers';
import type { Journey } from '../../Journey';

const source_url = 'https://example.com/news';

/** Creates a parser that publishes at once: created twice, it would publish everything twice. */
export const journey: Journey = {
  open: async (user) => {
    await user.press('Ещё');
    await user.press('Парсеры');
    await user.press('Добавить парсер');
    await user.write('Название *', 'Новости');
    await user.write('URL источника *', source_url);
    await user.press(user.page.getByRole('radio', { name: 'Город у моря' }));
  },
  press: (user) => user.press('Создать парсер'),
  done: async (user) => user.heard('Парсер создан'),
  truth: async ({ account }) => {
    const parsers = await account.request<Parser[]>('GET', '/parsers');
    // The source address picks out this journey's parser; the rival's is created without that
    // address. Names are compared as a list, so two creations would give ['Новости', 'Новости']
    // and fail.
    const made = parsers.filter((parser) => parser.source_url === source_url);
    expect(made.map(({ name }) => name)).toEqual(['Новости']);
  },
  others: {
    'another device adds one too': ({ account }) =>
      account.request('POST', '/parsers', {
        name: 'Закаты',
        parser_type: 'vk_search',
        keyword: 'закат',
      }),
  },
};
