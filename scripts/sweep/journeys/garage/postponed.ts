/*
 * Rewrites a post in VK's own queue and checks that it keeps its attachment. The account holds
 * just the town's postponed posts, and the check reads that queue back from the service.
 */
import { expect } from '@playwright/test';
import { TOWN } from '../../../../service/demo/communities';
import { connectedAccount } from '../../../../service/demo/connectedAccount';
import { demoQueue } from '../../../../service/demo/garage';
import type { QueuedPost } from '../../../../service/vk/vkQueue';
import type { Journey } from '../../Journey';

const text = 'Прогноз на выходные: дождь';
/**
 * Keeps posts that are both postponed and the town's, comparing the id as text.
 */
const postponed = () =>
  demoQueue().filter(({ source, group_id }) => source === 'postponed' && group_id === String(TOWN));

/** Edits a post that VK itself will publish. */
export const journey: Journey = {
  data: () => ({ ...connectedAccount(), vkQueue: postponed() }),
  open: async (user) => {
    await user.press('Гараж');
    await user.unfold('С таймером');
    await user.press('Изменить');
    await user.write('Текст поста', text);
  },
  press: (user) => user.press('Сохранить'),
  done: async (user) => user.heard('Пост отредактирован'),
  truth: async ({ account }) => {
    const posts = await account.request<QueuedPost[]>('GET', '/vk/postponed');
    // One post with the new text and one attachment: an edit that sent the text alone and lost the
    // attachment would give 0.
    expect(posts.map((post) => [post.text, post.attachments.length])).toEqual([[text, 1]]);
  },
};
