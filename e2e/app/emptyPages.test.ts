import { connectedAccount } from '../../service/demo/connectedAccount';
import { expect, test } from '../fixtures';
import { button, openTab } from '../user';

test.use({ data: connectedAccount() });

test('empty pages lead on: from the feed to the parsers, from the garage to a new post', async ({
  page,
}) => {
  await openTab(page, 'Лента');
  await button(page, 'Открыть парсеры').tap();
  await button(page, 'Добавить первый').tap();
  await expect(page.getByRole('heading', { name: 'Новый парсер' })).toBeVisible();

  await openTab(page, 'Гараж');
  await button(page, 'Написать пост').tap();
  await expect(page.getByLabel('Текст поста')).toBeVisible();
});
