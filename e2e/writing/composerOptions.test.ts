import type { Page } from '@playwright/test';
import type { GarageItem } from '@/records/posts/garage';
import type { TestAccount } from '../../service/testing/testAccount';
import { expect, test } from '../fixtures';
import { answer, button, holdPlace, isKept, openTab, press, tick } from '../user';

test.use({
  permissions: ['geolocation', 'clipboard-read', 'clipboard-write'],
  geolocation: { latitude: 55.7558261, longitude: 37.6172999 },
});

const field = (page: Page) => page.getByLabel('Текст поста');

/** The sheet scrolls only once a finger has pulled it up. */
async function switchOff(page: Page, name: string) {
  const toggle = page.getByRole('switch', { name });
  await toggle.dispatchEvent('click');
  await expect(toggle).not.toBeChecked();
}

async function openComposer(page: Page) {
  await openTab(page, 'Гараж');
  await press(page, 'Создать запись');
  // Hidden from readers if a form of the draft is open above it.
  const title = page.getByRole('heading', { name: 'Креатив', includeHidden: true });
  await expect(title).toBeInViewport();
}

const onlyPost = async (account: TestAccount) => {
  const items = await account.garage();
  expect(items).toHaveLength(1);
  return items[0] as GarageItem;
};

async function writePoll(page: Page) {
  await press(page, 'Опрос');
  await page.getByRole('textbox', { name: 'Вопрос' }).fill('Какой хлеб вы берёте чаще?');
  await page.getByLabel('Вариант 1').fill('Ржаной');
  await page.getByLabel('Вариант 2').fill('Белый');
  // The sheet slides away under the second press; VK takes one poll a post.
  await button(page, 'Добавить опрос').evaluate((add: HTMLElement) => {
    add.click();
    setTimeout(() => add.click(), 100);
  });
}

test('an option in force shows although its switch is off, and can be turned off', async ({
  page,
  account,
}) => {
  await openComposer(page);
  await press(page, 'Настройки редактора');
  for (const name of ['Подпись админа', 'Геопозиция', 'Без уведомлений', 'Видео'])
    await switchOff(page, name);
  await press(page, 'Готово');
  await expect(page.getByText('Геопозиция')).toBeHidden();

  // Another phone of the same person has all switches on.
  const choice = await page.evaluate(() => {
    const key = Object.keys(localStorage).find((name) => name.startsWith('creativity_editor'));
    const chosen = localStorage.getItem(key ?? '') ?? '';
    localStorage.removeItem(key ?? '');
    return [key ?? '', chosen] as const;
  });
  await openComposer(page);
  await field(page).fill('Открываем веранду');
  await tick(page, 'Подпись админа');
  await press(page, 'Показать подпись');
  await page.getByText('Тап для определения').tap();
  await expect(page.getByText('55.7558, 37.6173')).toBeVisible();
  await page.waitForTimeout(600);
  await page.evaluate(([key, chosen]) => localStorage.setItem(key, chosen), choice);

  await openComposer(page);
  await expect(page.getByText('Черновик восстановлен')).toBeVisible();
  await expect(button(page, 'Видео')).toBeHidden();
  await expect(page.getByRole('checkbox', { name: 'Без уведомлений' })).toBeHidden();
  const signature = page.getByRole('checkbox', { name: 'Подпись админа' });
  await expect(signature).toBeChecked();
  await press(page, 'В VK');
  await expect(page.getByText(/Читатели увидят: подпись админа, место на карте\./)).toBeVisible();
  await answer(page, 'Отмена');
  await signature.tap();
  await expect(signature).toBeHidden();
  await press(page, 'Убрать геопозицию');
  await expect(page.getByText('Геопозиция')).toBeHidden();
  await press(page, 'Сохранить и закрыть');
  await expect(page.getByText('Новость добавлена в гараж')).toBeVisible();
  expect(await onlyPost(account)).toMatchObject({ signed: false, geo_lat: null, geo_lng: null });
});

test('switching an option off in the settings clears it, and says so', async ({
  page,
  account,
}) => {
  await openComposer(page);
  await field(page).fill('Открываем веранду');
  await tick(page, 'Комментарий и закрыть');
  await page.getByLabel('Комментарий', { exact: true }).fill('Ждём вас с десяти');
  await tick(page, 'Без уведомлений');
  await press(page, 'Настройки редактора');
  await switchOff(page, 'Без уведомлений');
  await expect(page.getByText('Уведомления включены')).toBeVisible();
  await press(page, 'Готово');
  await press(page, 'Сохранить и закрыть');
  await expect(page.getByText('Новость добавлена в гараж')).toBeVisible();
  expect(await onlyPost(account)).toMatchObject({
    mute_notifications: false,
    close_comments: true,
    auto_comment_text: 'Ждём вас с десяти',
  });
});

test('a post sent at once has its poll and the video of its comment', async ({ page, account }) => {
  await openComposer(page);
  await field(page).fill('Печём с утра');
  await tick(page, 'Комментарий и закрыть');
  await account.fault({ method: 'POST', path: '/uploads/video', held: 'request' });
  const chooser = page.waitForEvent('filechooser');
  await button(page, 'Видео').last().tap();
  const video = { name: 'oven.mp4', mimeType: 'video/mp4', buffer: Buffer.from('oven') };
  await (await chooser).setFiles([video]);
  await account.fault({ method: 'POST', path: '/polls', held: 'request' });
  await writePoll(page);
  await expect(button(page, 'В VK')).toBeDisabled();
  await account.letGo();
  await press(page, 'В VK');
  await press(page, 'Отправить');
  await expect(page.getByText('Новость отправлена в VK')).toBeVisible();
  expect(await onlyPost(account)).toMatchObject({
    post_attachments: [{ type: 'poll', title: 'Какой хлеб вы берёте чаще?', answers_count: 2 }],
    auto_comment_attachments: [{ type: 'video' }],
  });
});

test('a discarded poll stays so when its sheet is touched while it slides away', async ({
  page,
}) => {
  await openComposer(page);
  await press(page, 'Опрос');
  await page.getByLabel('Вариант 1').fill('Ржаной');
  await press(page, 'Отмена');
  const option = await page.getByRole('checkbox', { name: 'Мультивыбор' }).boundingBox();
  await answer(page, 'Выйти');
  await page.touchscreen.tap((option?.x ?? 0) + 10, (option?.y ?? 0) + 10);
  await expect(page.getByRole('heading', { name: 'Создать опрос' })).toBeHidden();
  await press(page, 'Опрос');
  await expect(page.getByLabel('Вариант 1')).toHaveValue('');
});

test('a poll that could not be made is back in its sheet, also after a restart', async ({
  page,
  account,
}) => {
  await openComposer(page);
  const body = { detail: 'Опросы временно недоступны' };
  await account.fault({ method: 'POST', path: '/polls', status: 422, body, times: 2 });
  await writePoll(page);
  await expect(page.getByText(body.detail).first()).toBeVisible();
  await isKept(page, 'Какой хлеб вы берёте чаще?');
  await openComposer(page);
  await expect(page.getByText(body.detail).first()).toBeVisible();
  await press(page, 'Опрос');
  await expect(page.getByRole('textbox', { name: 'Вопрос' })).toHaveValue(
    'Какой хлеб вы берёте чаще?',
  );
  await expect(page.getByLabel('Вариант 2')).toHaveValue('Белый');
  await press(page, 'Добавить опрос');
  await expect(page.getByText('Опрос создан')).toBeVisible();
  await expect(page.getByText('1/10')).toBeVisible();
});

test('a product gets the price that was typed, and stays with its community', async ({
  page,
  account,
}) => {
  await openComposer(page);
  await field(page).fill('Печём с утра');
  await press(page, 'Товар');
  await page.getByLabel('Название').fill('Каравай');
  await page.getByLabel('Цена (RUB)').fill('1 500,50');
  const reply = await page.request.get('/uploads/drawn/pie-1-600x400.svg');
  const submit = button(page, 'Добавить товар');
  await expect(submit).toBeEnabled();
  const chooser = page.waitForEvent('filechooser');
  await press(page, 'Добавить фото товара');
  const photoFile = { name: '1.svg', mimeType: 'image/svg+xml', buffer: await reply.body() };
  const gallery = await chooser;
  await expect(submit).toBeDisabled();
  await account.fault({ path: '/market/upload-photo', held: 'request' });
  await gallery.setFiles([photoFile]);
  await expect(page.getByText('Фото товара (1/5)')).toBeVisible();
  // The next one can be picked while this one uploads.
  await expect(button(page, 'Добавить фото товара')).toBeEnabled();
  await account.letGo();

  // The product is created, but the reply is lost.
  await account.fault({ method: 'POST', path: '/market', lost: 'reply' });
  await press(page, 'Добавить товар');
  await expect(page.getByText(/^Ответ не пришёл: товар мог уже появиться/)).toBeVisible();
  await isKept(page, '1 500,50');
  await openComposer(page);
  await expect(page.getByLabel('Цена (RUB)')).toHaveValue('1 500,50');
  await press(page, 'Добавить товар');
  await expect(page.getByText(/^Неизвестно, создан ли товар «Каравай»/)).toBeVisible();
  expect(await account.log('POST', '/market')).toHaveLength(1);
  await press(page, 'Создать');
  await expect(page.getByText('Товар создан')).toBeVisible();
  await expect(page.getByText('Каравай — 1500.5 ₽')).toBeVisible();

  await press(page, 'Группа публикации: Город у моря. Сменить группу');
  await page.getByRole('radio', { name: 'Тёплая кухня' }).dispatchEvent('click');
  await expect(page.getByText('Товар откреплён — создан в прежней группе')).toBeVisible();
  await expect(page.getByText('Каравай — 1500.5 ₽')).toBeHidden();
  await isKept(page, 'leftBehind');
  await openComposer(page);
  await press(page, 'Группа публикации: Тёплая кухня. Сменить группу');
  await page.getByRole('radio', { name: 'Город у моря' }).dispatchEvent('click');
  await expect(page.getByText('Каравай — 1500.5 ₽')).toBeVisible();
});

test('a list of categories that came empty is loaded again', async ({ page, account }) => {
  await openComposer(page);
  const emptyList = page.waitForResponse('**/market/categories');
  await account.fault({ path: '/market/categories', status: 200, body: [] });
  await press(page, 'Товар');
  await emptyList;
  await press(page, 'Отмена');
  await expect(button(page, 'Добавить товар')).toBeHidden();
  await press(page, 'Товар');
  await expect(page.getByRole('radio', { name: 'Посуда' })).toBeChecked();
});

test('a product that may be on sale is asked about when it is given up and typed anew', async ({
  page,
  account,
}) => {
  const add = async () => {
    await press(page, 'Товар');
    await page.getByLabel('Название').fill('Каравай');
    await page.getByLabel('Цена (RUB)').fill('100');
    await press(page, 'Добавить товар');
  };
  await openComposer(page);
  await account.fault({ method: 'POST', path: '/market', lost: 'reply' });
  await add();
  await expect(page.getByText(/^Ответ не пришёл: товар мог уже появиться/)).toBeVisible();
  await press(page, 'Отмена');
  await press(page, 'Выйти');
  await expect(button(page, 'Добавить товар')).toBeHidden();
  await add();
  await expect(page.getByText(/^Неизвестно, создан ли товар «Каравай»/)).toBeVisible();
  expect(await account.log('POST', '/market')).toHaveLength(1);
});

test('a place that is still being found neither holds a post back nor slips into it', async ({
  page,
  account,
}) => {
  const find = await holdPlace(page);
  await openComposer(page);
  await field(page).fill('Открываем веранду');
  await press(page, /^Геопозиция/);
  await press(page, 'В VK');
  await expect(page.getByRole('alertdialog')).toContainText('Место ещё определяется');
  await find();
  await answer(page, 'Продолжить');
  await answer(page, 'Отправить');
  await expect(page.getByText('Новость отправлена в VK', { exact: true })).toBeVisible();
  expect(await onlyPost(account)).toMatchObject({ geo_lat: null, geo_lng: null });
});
