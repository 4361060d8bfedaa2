import type { Page } from '@playwright/test';
import { KITCHEN, TOWN } from '../../service/demo/communities';
import { connectedAccount } from '../../service/demo/connectedAccount';
import { demoCover } from '../../service/demo/cover';
import type { TestAccount } from '../../service/testing/testAccount';
import { expect, test } from '../fixtures';
import { answer, button, isKept, openTab, switchElsewhere } from '../user';

type Design = { blocks: { text: string }[]; stickers: { sticker_id: string }[] };

const readBlocks = async (account: TestAccount, community = TOWN) =>
  (await account.request<Design>('GET', `/vk/cover/config?group_id=${community}`)).blocks;

const readTexts = async (account: TestAccount, community = TOWN) =>
  (await readBlocks(account, community)).map(({ text }) => text);

async function openCover(page: Page) {
  await openTab(page, 'Le');
  await button(page, 'Обложка').click();
  await expect(text(page)).toBeEditable();
}

const text = (page: Page, number = 1) => page.getByLabel(`Область ${number}: текст`);
const picture = (page: Page) => page.getByRole('img', { name: 'Вид обложки' });

test('the newest design wins: in the preview, in the editor and on the cover', async ({
  page,
  account,
}) => {
  await openCover(page);
  await expect(button(page, 'Обновить обложку')).toBeDisabled();
  const preview = { path: '/vk/cover/preview' };
  await account.fault({ ...preview, held: 'reply', status: 200, body: { image_b64: 'OLD' } });
  await text(page).fill('Старый текст');
  await expect.poll(() => account.log('POST', preview.path)).toHaveLength(1);
  await text(page).fill('Новый текст');
  await expect(picture(page)).toBeVisible();
  const shown = await picture(page).getAttribute('src');
  await account.letGo();
  await expect
    .poll(async () => (await account.log('POST', preview.path))[0]?.isRunning)
    .toBe(false);
  await page.waitForTimeout(300);
  await expect(picture(page)).toHaveAttribute('src', shown ?? '');

  await account.fault({ path: '/vk/cover/update', held: 'request' });
  await button(page, 'Обновить обложку').click();
  await expect(text(page)).not.toBeEditable();
  await page.getByRole('checkbox', { name: 'Жирный' }).click();
  await account.letGo();
  await expect(page.getByText('Обложка обновлена')).toBeVisible();
  await expect(page.getByRole('checkbox', { name: 'Жирный' })).toBeChecked();
  await button(page, 'Назад').click();
  await answer(page, 'Остаться');
  expect(await readTexts(account)).toEqual(['Новый текст']);

  await button(page, 'Обновить обложку').click();
  await expect(page.getByText('Обложка обновлена')).toBeVisible();
  await button(page, 'Назад').click();
  await page.getByRole('tab', { name: 'Стена' }).tap();
  const cover = page.getByRole('img', { name: 'Обложка сообщества' });
  await expect(cover).toHaveAttribute('src', /\/uploads\/[\w-]+\.png$/);
});

test('an unsaved design stays with its community when another device switches to another one', async ({
  page,
  account,
}) => {
  await openCover(page);
  await text(page).fill('Каток открыт');
  await button(page, 'Настройки').click();
  await button(page, 'Цвет текста: малиновый').click();
  await button(page, 'Установить').click();
  await page.locator('input[type=date]').fill('2099-12-31');
  await button(page, 'ОК').click();
  await page.locator('input[type=time]').fill('18:30');
  await button(page, 'ОК').click();
  await expect(button(page, '31.12.2099 18:30')).toBeVisible();
  await isKept(page, 'Каток открыт');
  await switchElsewhere(page, account, KITCHEN);
  await expect(page.getByText('Активная группа: Тёплая кухня')).toBeVisible();
  await expect(page.getByText('Город у моря')).toBeVisible();

  const settings = page.waitForResponse(/\/settings$/);
  await page.reload();
  await settings;
  await openCover(page);
  await expect(text(page)).toHaveValue('');
  await text(page).fill('Пирог');
  await button(page, 'Обновить обложку').click();
  await expect(page.getByText('Обложка обновлена')).toBeVisible();
  expect(await readTexts(account, KITCHEN)).toEqual(['Пирог']);

  // Opened anew, the editor is for the other one again.
  await switchElsewhere(page, account, TOWN);
  await expect(page.getByText('Активная группа: Город у моря')).toBeVisible();
  await expect(text(page)).toHaveValue('Пирог');
  await openCover(page);
  await expect(text(page)).toHaveValue('Каток открыт');
  await button(page, 'Обновить обложку').click();
  await expect(page.getByText('Обложка обновлена')).toBeVisible();
  expect(await readBlocks(account)).toMatchObject([
    { text: 'Каток открыт', color: '#e11d48', hide_at: '2099-12-31T15:30:00.000Z' },
  ]);
  expect(await readTexts(account, KITCHEN)).toEqual(['Пирог']);
});

test.describe('with a saved design', () => {
  test.use({ data: { ...connectedAccount(), cover: demoCover() } });

  test('nothing can be changed before it has loaded, and a colleague’s is replaced only knowingly', async ({
    page,
    account,
  }) => {
    await openTab(page, 'Le');
    await account.fault({ path: '/vk/cover/config', status: 500, times: 2 });
    await button(page, 'Обложка').click();
    await expect(button(page, 'Повторить')).toBeVisible();
    await expect(text(page)).toHaveCount(0);
    await button(page, 'Повторить').click();
    await expect(text(page)).toHaveValue('Город у моря');

    const [mine, theirs] = [{ text: 'Мой' }, { text: 'Чужой' }];
    await text(page).fill(mine.text);
    const config = await account.request<Design>('GET', `/vk/cover/config?group_id=${TOWN}`);
    const blocks = config.blocks.slice(0, 1).map((block) => ({ ...block, ...theirs }));
    await account.request('POST', '/vk/cover/update', { blocks, stickers: [] });
    await button(page, 'Обновить обложку').click();
    await answer(page, 'Отмена');
    expect(await readTexts(account)).toEqual([theirs.text]);
    await button(page, 'Обновить обложку').click();
    await answer(page, 'Заменить');
    await expect(page.getByText('Обложка обновлена')).toBeVisible();
    expect(await readTexts(account)).toContain(mine.text);
  });

  test('a restored cover is known as restored though the reply got lost', async ({
    page,
    account,
  }) => {
    await openCover(page);
    await account.fault({ path: '/vk/cover/restore', lost: 'reply' });
    await button(page, 'Восстановить').click();
    await answer(page, 'Восстановить');
    await expect(page.getByText('Обложка восстановлена')).toBeVisible();
    await expect(text(page)).toHaveValue('');
    await expect(text(page, 2)).toHaveCount(0);
    await expect(page.getByText('Введите текст для превью')).toBeVisible();
    expect(await readTexts(account)).toEqual([]);

    // The same design was there before, so nobody can tell whether it was drawn again.
    await text(page).fill('Каток');
    await button(page, 'Обновить обложку').click();
    await expect(page.getByText('Обложка обновлена')).toBeVisible();
    await account.fault({ path: '/vk/cover/update', lost: 'request' });
    await button(page, 'Обновить обложку').click();
    await expect(page.getByText(/^Возможно, обложка не обновлена/)).toBeVisible();
  });

  test('a colleague’s cover is restored away, and replaced after that, only knowingly', async ({
    page,
    account,
  }) => {
    const { blocks } = await account.request<Design>('GET', `/vk/cover/config?group_id=${TOWN}`);
    const drawTheirs = (words: string) =>
      account.request('POST', '/vk/cover/update', {
        blocks: blocks.slice(0, 1).map((block) => ({ ...block, text: words })),
        stickers: [],
      });
    await openCover(page);
    await button(page, 'Восстановить').click();
    await drawTheirs('Чужой');
    await answer(page, 'Восстановить');
    await expect(page.getByText('Заменить новую обложку?')).toBeVisible();
    await answer(page, 'Отмена');
    expect(await readTexts(account)).toEqual(['Чужой']);

    await button(page, 'Восстановить').click();
    await answer(page, 'Восстановить');
    await answer(page, 'Заменить');
    await expect(page.getByText('Обложка восстановлена')).toBeVisible();
    await drawTheirs('Снова чужой');
    await text(page).fill('Мой');
    await button(page, 'Обновить обложку').click();
    await answer(page, 'Отмена');
    expect(await readTexts(account)).toEqual(['Снова чужой']);
  });

  test('an editor that is reopened during a restore follows it', async ({ page, account }) => {
    await openCover(page);
    await account.fault({ path: '/vk/cover/restore', held: 'request' });
    await button(page, 'Восстановить').click();
    await answer(page, 'Восстановить');
    await expect(text(page)).not.toBeEditable();
    await button(page, 'Назад').click();
    await button(page, 'Обложка').click();
    await expect(text(page)).toHaveValue('Город у моря');
    await account.letGo();
    await expect(page.getByText('Обложка восстановлена')).toBeVisible();
    await expect(text(page)).toHaveValue('');
    await expect(page.getByText('Введите текст для превью')).toBeVisible();
  });

  test('an update without a reply isn’t called a failure when a colleague’s design followed it', async ({
    page,
    account,
  }) => {
    await openCover(page);
    await text(page).fill('Мой');
    await account.fault({ path: '/vk/cover/update', held: 'reply', acts: true, status: 504 });
    await button(page, 'Обновить обложку').click();
    await expect.poll(() => readTexts(account)).toContain('Мой');
    await account.request('POST', '/vk/cover/update', { blocks: [], stickers: [] });
    await account.letGo();
    await expect(page.getByText(/^Возможно, обложка не обновлена/)).toBeVisible();
  });

  test('a sticker that was still uploading when the editor was left is not put on the cover', async ({
    page,
    account,
  }) => {
    await openCover(page);
    const placed = button(page, 'Удалить, стикер');
    await expect(placed).toHaveCount(2);
    await account.fault({ method: 'POST', path: '/vk/cover/sticker', held: 'request' });
    const chooser = page.waitForEvent('filechooser');
    await button(page, 'Загрузить стикер').click();
    const buffer = await page.screenshot();
    await (await chooser).setFiles({ name: 'a.png', mimeType: 'image/png', buffer });
    await button(page, 'Назад').click();
    await answer(page, 'Не сохранять');
    await account.letGo();
    await expect(page.getByText('Стикер загружен')).toBeVisible();
    await openCover(page);
    await expect(placed).toHaveCount(2);
  });

  test('a sticker is uploaded once, and leaves the gallery after a question', async ({
    page,
    account,
  }) => {
    await openCover(page);
    const loadGallery = async () =>
      (await account.request<Design>('GET', '/vk/cover/stickers')).stickers.length;
    const placed = button(page, 'Удалить, стикер');
    await account.fault({ path: '/vk/cover/sticker', lost: 'reply' });
    const chooser = page.waitForEvent('filechooser');
    await button(page, 'Загрузить стикер').click();
    const buffer = await page.screenshot();
    const picker = await chooser;
    // Another device switches the community while the gallery is open.
    await switchElsewhere(page, account, KITCHEN);
    await expect(page.getByText('Активная группа: Тёплая кухня')).toBeVisible();
    await picker.setFiles({ name: 'a.png', mimeType: 'image/png', buffer });
    await expect(placed).toHaveCount(3);
    expect(await loadGallery()).toBe(4);
    await placed.last().click();
    await expect(page.getByRole('alertdialog')).toContainText('из вашей галереи');
    await answer(page, 'Удалить');
    await expect(placed).toHaveCount(2);
    await expect.poll(loadGallery).toBe(3);
  });
});
