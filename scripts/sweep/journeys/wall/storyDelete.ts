import { expect } from '@playwright/test';
import type { Story } from '@/records/posts/story';
import { connectedAccount } from '../../../../service/demo/connectedAccount';
import { demoStories } from '../../../../service/demo/stories';
import type { Journey } from '../../Journey';

const stories = demoStories().slice(0, 2);

/** Deletes a story in the statistics; the other one must stay. */
export const journey: Journey = {
  data: () => ({ ...connectedAccount(), stories }),
  open: async (user) => {
    await user.press('Ещё');
    await user.press('Статистика');
    await user.press('Истории');
    await user.press(/^Закат сегодня/);
  },
  press: async (user) => {
    await user.press('Удалить историю');
    await user.press('Удалить');
  },
  done: async (user) => user.heard('История удалена'),
  truth: async ({ account }) => {
    const left = await account.request<Story[]>('GET', '/vk/stories?days=2');
    expect(left.map(({ deleted_at }) => Boolean(deleted_at))).toEqual([true, false]);
  },
};
