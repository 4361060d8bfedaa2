import { expect } from '@playwright/test';
import { TOWN } from '../../../../service/demo/communities';
import { connectedAccount } from '../../../../service/demo/connectedAccount';
import { vkPhoto } from '../../../../service/vk/vkRecords';
import { wallPost } from '../../../../service/vk/wallRecords';
import type { Journey } from '../../Journey';

const pin = { id: 1, owner_id: -TOWN, text: 'Правила 25', is_pinned: 1 as const };

const OLD_LEFT = 'старый удалить не удалось — удалите его со стены';

export const journey: Journey = {
  data: () => ({
    ...connectedAccount({ shorten_links: true }),
    vk: { posts: [wallPost({ ...pin, attachments: [vkPhoto(-TOWN, 'town', 1)] })] },
  }),
  open: async (user) => {
    await user.press('Закреп');
    await user.write('Текст поста', 'Правила https://example.com/26');
  },
  press: async (user) => {
    await user.press('Обновить закреп');
    await user.press('Обновить');
  },
  done: async (user) => user.heard(/^Закреп обновлён$/) || user.heard(OLD_LEFT),
  truth: async ({ account, heard }) => {
    const posts = await account.wall(TOWN);
    const shown = posts.map(({ is_pinned, attachments }) => [is_pinned, attachments.length]);
    expect(shown).toEqual([[1, 1], ...(heard(OLD_LEFT) ? [[undefined, 1]] : [])]);
    const config = await account.request('GET', `/vk/pinned/config/${TOWN}`);
    expect(config).toMatchObject({ text: 'Правила https://example.com/26' });
  },
};
