import { KITCHEN, TOWN } from '../../service/demo/communities';
import { expect, test } from '../fixtures';
import { answer, button } from '../user';

test('a link becomes a post with a poll and a story; what each tab did shows on the next', async ({
  page,
  account,
}) => {
  const press = (name: string | RegExp) =>
    button(page, name).filter({ visible: true }).last().tap();
  const tab = (name: string) => page.getByRole('tab', { name }).tap();
  const fields = page.getByPlaceholder('Ссылка на пост VK или Telegram');
  const [first, second] = (await account.wall(KITCHEN)).map(
    ({ id }) => `https://vk.com/wall-${KITCHEN}_${id}`,
  );
  await page.goto('/');
  await fields.fill(second ?? '');
  await fields.last().fill(first ?? '');
  await press('В Креатив');
  await page.getByLabel('Текст поста').fill('Какой суп варим?');
  await press('Опрос');
  for (const [field, text] of Object.entries({
    Вопрос: 'Борщ или щи?',
    'Вариант 1': 'Борщ',
    'Вариант 2': 'Щи',
  })) {
    await page
      .getByPlaceholder(field)
      .or(page.getByLabel(field, { exact: true }))
      .fill(text);
  }
  await press('Добавить опрос');
  await press('Пост + история');
  await press('Сохранить и закрыть');
  await expect(page.getByText('Новость добавлена в гараж')).toBeVisible();
  await tab('Le');
  await expect(fields).toHaveCount(2);
  await expect(fields.first()).toHaveValue(second ?? '');

  await tab('Стена');
  await expect(page.getByText('Закат сегодня')).toBeVisible();
  await tab('Гараж');
  await press('Отправить');
  await answer(page, 'Отправить');
  await expect(button(page, 'Последний пост: только что')).toBeVisible();
  await tab('Стена');
  await expect(page.getByText('Опрос: Борщ или щи?')).toBeVisible();
  expect(await account.request('GET', '/vk/stories?days=2')).toHaveLength(1);

  const post = (await account.wall(TOWN)).find(({ text }) => text.startsWith('Какой суп'))?.id;
  for (const [person, text] of ['Щи!', 'Автор дурак'].entries()) {
    await account.happens('comments', { group: TOWN, person: person + 2, post, text });
  }
  await page.getByText('Опрос: Борщ или щи?').tap();
  await button(page, 'Ответить').first().tap();
  await page.getByLabel('Написать комментарий').fill('Запишем');
  await press('Отправить');
  await expect(page.getByText('Ответ отправлен')).toBeVisible();
  await press('Удалить комментарий, Сергей Лебедев');
  await press('Удалить');
  await expect(page.getByText('Автор дурак')).toBeHidden();
  await press('Назад');
  await expect(button(page, 'Комментарии: 2')).toBeVisible();

  await page.getByText('Опрос: Борщ или щи?').tap();
  await press('Действия с записью');
  await press('Удалить');
  await answer(page, 'Удалить');
  await expect(page.getByText('Опрос: Борщ или щи?')).toHaveCount(0);
  await tab('Гараж');
  await expect(button(page, /^Последний пост: [1-9]/)).toBeVisible();
});
