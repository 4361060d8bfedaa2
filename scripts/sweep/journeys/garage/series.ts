/*
 * Turns one post into a series on a schedule and checks the seven posts that result.
 */
import { expect } from '@playwright/test';
import { sevenPosts } from '../../../../e2e/garageTab';
import { TOWN } from '../../../../service/demo/communities';
import { garage, onePost } from '../../accountContent';
import type { Journey } from '../../Journey';

const text = 'Занятия по вторникам';

export const journey: Journey = {
  // The post starts without a target group, yet each post of the series is expected in the town.
  data: () => onePost(text, { target_group: null }),
  open: async (user) => {
    await user.press('Гараж');
    await user.unfold('Без таймера');
    await user.press(/^Город у моря .*таймер/);
    await user.tick('Расписание');
    await user.type('Расписание публикаций', sevenPosts);
  },
  press: async (user) => {
    await user.press('Создать публикации по расписанию');
    await user.press('Создать');
  },
  done: async (user) => user.heard('Создано 7 публикаций'),
  // Exactly seven, all scheduled: an eighth post, such as the first one still waiting, would fail.
  truth: async ({ account }) =>
    expect(await garage(account)).toEqual(Array(7).fill([text, TOWN, 'scheduled'])),
};
