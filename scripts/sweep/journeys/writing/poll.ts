import { expect } from '@playwright/test';
import type { Journey } from '../../Journey';

const text = 'Печём с утра';
const question = 'Какой хлеб вы берёте чаще?';

/** Writes a post with a poll and saves it before the poll is created. */
export const journey: Journey = {
  open: async (user) => {
    await user.press('Гараж');
    await user.press('Создать запись');
    await user.write('Текст поста', text);
    if (await user.sees(question)) return;
    if (!(await user.sees('Создать опрос'))) await user.press('Опрос');
    await user.type('Вопрос', question);
    await user.type('Вариант 1', 'Ржаной');
    await user.type('Вариант 2', 'Белый');
  },
  press: async (user) => {
    if (await user.sees('Не все вложения загружены')) await user.press('Отмена');
    if (await user.sees('Создать опрос')) await user.press('Добавить опрос');
    const retry = user.page.getByRole('button', { name: /^Повторить загрузку/ });
    if (await retry.isVisible()) await user.press(retry);
    await user.press('Сохранить и закрыть');
  },
  done: async (user) => user.heard('Новость добавлена в гараж'),
  truth: async ({ account }) => {
    const items = await account.garage();
    const posts = items.map((post) => [post.post_text, post.post_attachments.map((a) => a.title)]);
    expect(posts).toEqual([[text, [question]]]);
  },
};
