import { expect } from '@playwright/test';
import type { Story } from '@/records/posts/story';
import { TOWN } from '../../../../service/demo/communities';
import type { Journey } from '../../Journey';

/** Publishes a story from the composer, whose draft must stay. */
export const journey: Journey = {
  open: async (user) => {
    await user.press('Гараж');
    await user.press('Создать запись');
    await user.write('Текст поста', 'Ярмарка');
    if (!user.hasTyped('https://example.com/fair.jpg')) {
      await user.press('По URL');
      await user.type('https://example.com/photo.jpg', 'https://example.com/fair.jpg');
      await user.press('Добавить');
    }
    await user.press('История');
  },
  press: (user) => user.press('Опубликовать историю'),
  done: async (user) => user.heard('История опубликована') || user.heard('История уже вышла'),
  truth: async ({ account }) => {
    const stories = await account.request<Story[]>('GET', '/vk/stories?days=2');
    expect(stories.map(({ group_id, title }) => [Number(group_id), title])).toEqual([
      [TOWN, 'Ярмарка'],
    ]);
  },
};
