/*
 * Takes a post from the parsers' feed into the garage, where it must wait once for the active
 * community.
 */
import { expect } from '@playwright/test';
import { TOWN } from '../../../../service/demo/communities';
import { garage, onWall } from '../../accountContent';
import type { Journey } from '../../Journey';

/** Imports a post that a parser has found to the garage. */
export const journey: Journey = {
  // The parser's keyword 'каток' occurs in the text of the post put on the wall.
  data: () => ({
    ...onWall('Каток открыт'),
    parsers: [{ name: 'Катки', parser_type: 'vk_search', keyword: 'каток' }],
  }),
  open: (user) => user.press('Лента'),
  press: (user) => user.press('В Гараж'),
  done: async (user) => user.heard('Пост добавлен в Гараж'),
  truth: async ({ account }) =>
    expect(await garage(account)).toEqual([['Каток открыт', TOWN, 'pending']]),
};
