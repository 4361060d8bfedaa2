import { expect } from '@playwright/test';
import { KITCHEN } from '../../../../service/demo/communities';
import { garage, walls } from '../../accountContent';
import type { Journey } from '../../Journey';

const text = 'Открываем веранду';

/** Changes the active community right before publishing a post. */
export const journey: Journey = {
  open: async (user) => {
    await user.press('Гараж');
    await user.press('Создать запись');
    await user.write('Текст поста', text);
  },
  press: async (user) => {
    await user.press(/^Группа публикации/);
    await user.press(user.page.getByRole('radio', { name: 'Тёплая кухня' }));
    await user.press('В VK');
    await user.press('Отправить');
  },
  done: async (user) => user.heard('Новость отправлена в VK'),
  truth: async ({ account }) => {
    expect(await walls(account, text)).toEqual([KITCHEN]);
    expect(await garage(account)).toEqual([]);
  },
};
