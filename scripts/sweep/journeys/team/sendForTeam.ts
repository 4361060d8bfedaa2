/*
 * Runs the garage's journey for sending a waiting post on a team's post.
 */
import { expect } from '@playwright/test';
import type { Journey } from '../../Journey';
import { getTeamPosts, joinTeamWithPost } from '../../teamPosts';
import { journey as sendWaiting } from '../garage/sendWaiting';

/**
 * The undefined others at the end switches off the rivals that the spread may bring along.
 */
export const journey: Journey = {
  ...sendWaiting,
  data: () => ({}),
  before: (account) => joinTeamWithPost(account, 'Субботник в парке'),
  truth: async ({ account }) => {
    const posts = await getTeamPosts(account);
    expect(posts.map(({ status }) => status)).toEqual(['sent']);
  },
  others: undefined,
};
