import { expect } from '@playwright/test';
import type { Journey } from '../../Journey';
import { getTeamPosts, joinTeamWithPost } from '../../teamPosts';
import { journey as save, text } from '../writing/save';

export const journey: Journey = {
  ...save,
  // An editor without communities of his own, whose garage is the team's.
  data: () => ({}),
  // A post that looks the same must not pass for the new one.
  before: (account) => joinTeamWithPost(account, text),
  truth: async ({ account }) => {
    const posts = await getTeamPosts(account);
    expect(posts.map(({ post_text }) => post_text)).toEqual([text, text]);
  },
  others: undefined,
};
