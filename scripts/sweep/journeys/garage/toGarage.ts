/*
 * Changes a postponed post and moves it into the garage in one go. It starts from the same queue
 * as the journey that edits such a post.
 */
import { expect } from '@playwright/test';
import { TOWN } from '../../../../service/demo/communities';
import { garage } from '../../accountContent';
import type { Journey } from '../../Journey';
import { journey as postponed } from './postponed';

const text = 'Прогноз: солнце';

/** Moves a post from VK's queue into the garage: in both it would be published twice. */
export const journey: Journey = {
  data: postponed.data,
  open: async (user) => {
    await user.press('Гараж');
    await user.unfold('С таймером');
    await user.press('Изменить');
    await user.write('Текст поста', text);
  },
  press: async (user) => {
    await user.press('Перенести в Гараж');
    await user.press('Перенести');
  },
  done: async (user) => user.heard(/^Пост перенесён в Гараж/),
  truth: async ({ account }) => {
    // The post keeps a timer after the move: its status is scheduled, not pending.
    expect(await garage(account)).toEqual([[text, TOWN, 'scheduled']]);
    expect(await account.request('GET', '/vk/postponed')).toEqual([]);
  },
};
