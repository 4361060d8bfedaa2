import { expect } from '@playwright/test';
import { generateUuidv7 } from '@/records/idsAndTimes';
import { TOWN } from '../../../../service/demo/communities';
import { connectedAccount } from '../../../../service/demo/connectedAccount';
import { wallPost } from '../../../../service/vk/wallRecords';
import type { Journey } from '../../Journey';

const renewal = { republish_cycle_minutes: 60, interval_minutes: 5, current_post_id: 1 };

export const journey: Journey = {
  data: () => ({
    ...connectedAccount(),
    variables: [{ id: generateUuidv7(), name: 'море', value: '6' }],
    vk: { posts: [wallPost({ id: 1, owner_id: -TOWN, text: 'Вода 5', is_pinned: 1 })] },
  }),
  before: (account) =>
    account.request('POST', '/vk/pinned/config', {
      group_id: String(TOWN),
      text: 'Вода {море}',
      ...renewal,
    }),
  open: async (user) => {
    await user.press('Стена');
    await user.press('Действия с записью');
    await user.press('Редактировать');
    await user.write('Текст поста', 'Море {море}');
  },
  press: (user) => user.press('Сохранить'),
  done: async (user) => user.heard(/^Запись обновлена(?!,)/),
  truth: async ({ account }) => {
    expect((await account.wall(TOWN)).map(({ text }) => text)).toEqual(['Море 6']);
    const config = await account.request('GET', `/vk/pinned/config/${TOWN}`);
    expect(config).toMatchObject({ text: 'Море {море}', ...renewal });
  },
};
