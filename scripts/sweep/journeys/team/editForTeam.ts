import { expect } from '@playwright/test';
import type { Journey } from '../../Journey';
import { changeTeamPost, getTeamPosts, joinTeamWithPost } from '../../teamPosts';

const text = 'Афиша на субботу';

export const journey: Journey = {
  data: () => ({}),
  before: (account) => joinTeamWithPost(account, 'Афиша'),
  open: async (user) => {
    await user.press('Гараж');
    await user.unfold('Без таймера');
    await user.press(/^Город у моря .*таймер/);
    await user.write('Текст поста', text);
  },
  press: (user) => user.press('Сохранить и закрыть'),
  done: async (user) => !(await user.page.getByLabel('Текст поста').isVisible()) && user.sees(text),
  truth: async ({ account }) => {
    const posts = await getTeamPosts(account);
    expect(posts.map(({ post_text }) => post_text)).toEqual([text]);
  },
  others: {
    'a colleague edits it': ({ account }) => changeTeamPost(account, 'Чужое'),
  },
};
