import { expect } from '@playwright/test';
import type { Story } from '@/records/posts/story';
import { inHours } from '../../../../e2e/garageTab';
import { TOWN } from '../../../../service/demo/communities';
import { picture } from '../../../../service/pictures/pictures';
import { onePost } from '../../accountContent';
import type { Journey } from '../../Journey';

/** Publishes the story of a post that was published without one. */
export const journey: Journey = {
  data: () =>
    onePost('Ярмарка', {
      post_attachments: [{ type: 'photo', url: picture('town', 1) }],
      status: 'sent',
      scheduled_at: inHours(-1),
      vk_post_id: `-${TOWN}_1200`,
      story_error: 'ВКонтакте не ответил',
    }),
  open: async (user) => {
    await user.press('Гараж');
    await user.press('Редактировать');
    await user.press('Опубликовать историю');
  },
  press: (user) => user.press('Опубликовать историю'),
  done: async (user) => user.heard('История опубликована') || user.heard('История уже вышла'),
  truth: async ({ account }) => {
    const stories = await account.request<Story[]>('GET', '/vk/stories?days=2');
    expect(stories.map(({ group_id }) => group_id)).toEqual([String(TOWN)]);
  },
};
