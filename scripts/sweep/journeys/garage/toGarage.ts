import { expect } from '@playwright/test';
import { TOWN } from '../../../../service/demo/communities';
import { garage } from '../../held';
import type { Journey } from '../../Journey';
import { journey as postponed } from './postponed';

const text = 'Прогноз: солнце';

/** Takes a post out of VK's queue: left in both, it would go out twice. */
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
    expect(await garage(account)).toEqual([[text, TOWN, 'scheduled']]);
    expect(await account.request('GET', '/vk/postponed')).toEqual([]);
  },
};
