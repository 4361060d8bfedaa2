import { expect } from '@playwright/test';
import type { Journey } from '../../Journey';
import { getTeamPosts, joinTeamWithPost } from '../../teamPosts';

const text = 'Ярмарка в субботу';

export const journey: Journey = {
  // An editor without communities of his own, whose garage is the team's.
  data: () => ({}),
  // A post that looks the same must not pass for the new one.
  before: (account) => joinTeamWithPost(account, text),
  open: async (user) => {
    await user.press('Гараж');
    await user.press('Создать запись');
    await user.write('Текст поста', text);
  },
  press: (user) => user.press('Сохранить и закрыть'),
  done: async (user) => user.heard('Новость добавлена в гараж'),
  truth: async ({ account }) => {
    const posts = await getTeamPosts(account);
    expect(posts.map(({ post_text }) => post_text)).toEqual([text, text]);
  },
};
