/*
 * Runs the garage's edit journey on a team's post instead of an own one.
 */
import { expect } from '@playwright/test';
import type { Journey } from '../../Journey';
import { changeTeamPost, getTeamPosts, joinTeamWithPost } from '../../teamPosts';
import { journey as edit, text } from '../garage/edit';

/**
 * Keys after the spread replace the borrowed ones. The edit must stand even if a colleague changes
 * the post.
 */
export const journey: Journey = {
  ...edit,
  data: () => ({}),
  before: (account) => joinTeamWithPost(account, 'Афиша'),
  truth: async ({ account }) => {
    const posts = await getTeamPosts(account);
    expect(posts.map(({ post_text }) => post_text)).toEqual([text]);
  },
  others: {
    'a colleague edits it': ({ account }) => changeTeamPost(account, 'Чужое'),
  },
};
