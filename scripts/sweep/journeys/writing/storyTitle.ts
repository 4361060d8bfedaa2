import { expect } from '@playwright/test';
import type { GarageItem } from '@/records/posts/garage';
import { picture } from '../../../../service/pictures/pictures';
import { onePost, postPath } from '../../accountContent';
import type { Journey } from '../../Journey';

const title = 'Ярмарка мёда';

/** Changes the title of a post's story, which is autosaved. */
export const journey: Journey = {
  data: () =>
    onePost('Ярмарка', {
      post_attachments: [{ type: 'photo', url: picture('town', 1) }],
      story_enabled: true,
    }),
  open: async (user) => {
    await user.press('Гараж');
    await user.unfold('Без таймера');
    await user.press('Открыть запись');
    await user.press('Дополнительно');
    await user.press('Настроить историю');
    await user.write('Заголовок', title);
    await user.press('Назад');
  },
  press: (user) => user.press('Сохранить и закрыть'),
  done: async (user) =>
    !(await user.page.getByLabel('Текст поста').isVisible()) && user.sees('Ярмарка'),
  truth: async ({ account }) =>
    expect(await account.request<GarageItem>('GET', postPath)).toMatchObject({
      story_title: title,
      story_enabled: true,
    }),
  others: {
    'a colleague makes it silent': ({ account }) =>
      account.request('PATCH', postPath, { mute_notifications: true }),
  },
};
