/*
 * Follows the single text field for notes, which serves both for a new note and for the edit of an
 * old one. Beginning an edit sets the unfinished new note aside, and saving the edit brings it
 * back. The tests go through a reload and a refused deletion, because these are the moments at
 * which typed text could be lost.
 */
import type { Note } from '@/records/notes';
import { connectedAccount } from '../../service/demo/connectedAccount';
import { expect, test } from '../fixtures';
import { answer, button, isKept } from '../user';

const notes = [{ text: 'Реклама посуды' }, { text: 'Спросить про пирог' }];
test.use({ data: { ...connectedAccount(), notes } });

test('a note begun before an edit waits for the field, also while the app is closed, and another is deleted', async ({
  page,
  account,
}) => {
  const field = page.getByLabel('Текст заметки');
  const row = (text: string) => button(page, `Заметка: ${text}`);
  const press = (name: string) => button(page, name).tap();
  await page.goto('/');
  await field.fill('Купить плёнку');
  await button(page, 'Меню заметки').first().tap();
  await press('Редактировать');
  await expect(field).toHaveValue('Реклама посуды');
  await expect(field).toBeFocused();
  await field.fill('Реклама посуды: среда');
  // The reload has to wait until the text is kept, or it would test a race instead of the restart.
  await isKept(page, 'Реклама посуды: среда');
  await page.reload();
  await expect(field).toHaveValue('Реклама посуды: среда');
  await press('Сохранить заметку');
  await expect(row('Реклама посуды: среда')).toBeVisible();
  // The note begun first comes back by itself, after both the edit and the reload.
  await expect(field).toHaveValue('Купить плёнку');
  await press('Сохранить заметку');
  await expect(row('Купить плёнку')).toBeVisible();
  await expect(field).toHaveValue('');

  await expect(button(page, 'Меню заметки')).toHaveCount(3);
  // New notes stand first, so the last of the three menus belongs to the note about the pie.
  await button(page, 'Меню заметки').last().tap();
  await press('Удалить');
  await answer(page, 'Удалить');
  await expect(row('Спросить про пирог')).toHaveCount(0);
  const stored = async () =>
    (await account.request<{ items: Note[] }>('GET', '/notes')).items.map(({ text }) => text);
  await expect.poll(stored).toEqual(['Купить плёнку', 'Реклама посуды: среда']);
});

test('an unsaved edit stays when the deletion of its note is refused', async ({
  page,
  account,
}) => {
  const field = page.getByLabel('Текст заметки');
  const choose = async (action: string) => {
    await button(page, 'Меню заметки').first().tap();
    await button(page, action).tap();
  };
  await page.goto('/');
  await choose('Редактировать');
  await field.fill('Реклама посуды: среда');
  // The fault strikes once: the first deletion is refused, and the second, further down, goes
  // through and empties the field.
  await account.fault({ method: 'DELETE', path: '/notes/*', status: 409 });
  await choose('Удалить');
  await answer(page, 'Удалить');
  await expect(page.getByText(/Заметка не удалена/)).toBeVisible();
  await expect(field).toHaveValue('Реклама посуды: среда');
  await choose('Удалить');
  await answer(page, 'Удалить');
  await expect(field).toHaveValue('');
});
