/*
 * Edits a suggested post before publishing it. It takes its data and its closing message from the
 * approval journey, and differs in the way through the editor.
 */
import { expect } from '@playwright/test';
import { TOWN } from '../../../../service/demo/communities';
import { walls } from '../../accountContent';
import type { Journey } from '../../Journey';
import { journey as approve } from './approve';

const text = 'Исправленный текст';

export const journey: Journey = {
  data: approve.data,
  open: async (user) => {
    await user.press('Гараж');
    await user.unfold('Предложенные');
    // The last tab has that name too.
    await user.press(user.page.getByRole('button', { name: 'Ещё, «' }).first());
    await user.press('Редактировать');
    await user.write('Текст поста', text);
  },
  press: async (user) => {
    await user.press('Сохранить и опубликовать');
    await user.press('Опубликовать');
  },
  done: approve.done,
  truth: async ({ account }) => {
    // Looks for the corrected text, so publishing the post as it was suggested would leave this
    // list empty.
    expect(await walls(account, text)).toEqual([TOWN]);
    expect(await account.request('GET', '/vk/suggested')).toEqual([]);
  },
};
