import { expect } from '@playwright/test';
import type { Journey } from '../../Journey';
import { getTeamPosts, joinTeamWithPost } from '../../teamPosts';

export const journey: Journey = {
  data: () => ({}),
  before: (account) => joinTeamWithPost(account, 'Субботник в парке'),
  open: async (user) => {
    await user.press('Гараж');
    await user.unfold('Без таймера');
  },
  press: async (user) => {
    await user.press('Отправить');
    await user.press('Отправить');
  },
  done: async (user) => user.heard('Пост размещён в: Город у моря'),
  truth: async ({ account }) => {
    const posts = await getTeamPosts(account);
    expect(posts.map(({ status }) => status)).toEqual(['sent']);
  },
};
