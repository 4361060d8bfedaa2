import type { Page } from '@playwright/test';
import { KITCHEN, TOWN } from '../../service/demo/communities';
import { connectedAccount } from '../../service/demo/connectedAccount';
import { expect, test } from '../fixtures';
import {
  addPhotos,
  answer,
  button,
  isKept,
  leaveApp,
  misleadClock,
  openTab,
  press,
  returnToApp,
  tick,
} from '../user';

const field = (page: Page) => page.getByLabel('Текст поста');

async function openComposer(page: Page) {
  await openTab(page, 'Гараж');
  await press(page, 'Создать запись');
  await expect(page.getByRole('heading', { name: 'Креатив' })).toBeInViewport();
}

const attachPhotos = (page: Page, count: number) =>
  addPhotos(
    page,
    button(page, 'Фото'),
    ...Array.from({ length: count }, (_, index) => `town-${index + 1}`),
  );

const withAi = connectedAccount({ ai_provider: 'groq', ai_api_key_groq: 'key' });

test('a post is written, polished, illustrated, timed, and found in the garage', async ({
  page,
  account,
}) => {
  await openComposer(page);
  await field(page).fill('ЯРМАРКА  "Осенний двор" - уже в субботу');
  await press(page, 'Типограф');
  await press(page, 'Без крика');
  await attachPhotos(page, 3);
  await expect(page.getByText('3/10')).toBeVisible();

  await page.getByRole('checkbox', { name: 'Таймер' }).tap();
  await page.getByRole('button', { name: /^Дата: / }).tap();
  const tomorrow = new Date(Date.now() + 86_400_000).toLocaleDateString('sv');
  await page.getByLabel('Дата', { exact: true }).fill(tomorrow);
  await press(page, 'ОК');
  await press(page, 'Сохранить и закрыть');

  await expect(page.getByText('Новость добавлена в гараж')).toBeVisible();
  await expect(page.getByRole('heading', { name: 'Креатив' })).toBeHidden();
  const [post, ...others] = await account.garage();
  expect(others).toEqual([]);
  expect(post?.post_attachments).toHaveLength(3);
  expect(post?.status).toBe('scheduled');
  await expect(page.getByText(/^Ярмарка\s«Осенний\sдвор»\s—\sуже/)).toBeVisible();
});

test('a reply that is lost on the way from VK makes no second post', async ({ page, account }) => {
  await openComposer(page);
  await field(page).fill('Открываем веранду');
  await account.fault({ method: 'POST', path: '/posts', lost: 'reply' });
  await press(page, 'В VK');
  await press(page, 'Отправить');
  await expect(page.getByText('Новость отправлена в VK')).toBeVisible();
  const posts = await account.garage();
  expect(posts.map(({ status }) => status)).toEqual(['sent']);
  expect(await account.log('POST', '/posts')).toHaveLength(1);
});

test('without a connection a save need not be waited for, and loses nothing', async ({
  page,
  account,
}) => {
  await openComposer(page);
  await field(page).fill('Открываем веранду');
  await page.context().setOffline(true);
  await press(page, 'Сохранить и закрыть');
  await expect(page.getByText(/^Сервер пока не отвечает/)).toBeVisible();
  await press(page, 'Назад');
  await expect(field(page)).toBeHidden();

  await page.context().setOffline(false);
  await expect(page.getByText(/^Пост остался черновиком. Нет связи/)).toBeVisible();
  await press(page, 'Создать запись');
  await expect(field(page)).toHaveValue('Открываем веранду');
  await press(page, 'Сохранить и закрыть');
  await expect(page.getByText('Новость добавлена в гараж')).toBeVisible();
  expect(await account.garage()).toHaveLength(1);
});

test('a reload in the middle of writing brings all back', async ({ page, account }) => {
  await openComposer(page);
  await attachPhotos(page, 2);
  await expect(page.getByText('2/10')).toBeVisible();
  await press(page, 'Карусель');
  await page.getByRole('checkbox', { name: 'Расписание' }).tap();
  await page.getByRole('textbox', { name: 'Расписание публикаций' }).fill('каждый день');
  await field(page).fill('Недописанное');
  await page.reload();

  await page.getByRole('tab', { name: 'Гараж' }).tap();
  await press(page, 'Создать запись');
  await expect(page.getByText('Черновик восстановлен')).toBeVisible();
  await expect(field(page)).toHaveValue('Недописанное');
  await expect(page.getByText('2/10')).toBeVisible();
  await expect(page.getByRole('radio', { name: 'Карусель' })).toBeChecked();
  await expect(page.getByRole('textbox', { name: 'Расписание публикаций' })).toHaveValue(
    'каждый день',
  );
  expect(await account.garage()).toEqual([]);
});

test('a failed upload is told, kept and tried again', async ({ page, account }) => {
  await openComposer(page);
  await field(page).fill('С картинкой');
  await account.fault({ path: '/uploads', status: 413, body: { detail: 'Файл слишком большой' } });
  await attachPhotos(page, 1);
  const retry = page.getByRole('button', { name: 'Повторить загрузку: Файл слишком большой' });
  await expect(retry).toBeVisible();

  await press(page, 'Сохранить и закрыть');
  await press(page, 'Отмена');
  expect(await account.garage()).toEqual([]);

  await retry.tap();
  await expect(retry).toBeHidden();
  await press(page, 'Сохранить и закрыть');
  await expect(page.getByText('Новость добавлена в гараж')).toBeVisible();
  const [post] = await account.garage();
  expect(post?.post_attachments).toHaveLength(1);
});

test('photos that the gallery still prepares when the composer is left are in its draft', async ({
  page,
  account,
}) => {
  await openComposer(page);
  await field(page).fill('С картинкой');
  const opened = page.waitForEvent('filechooser');
  await press(page, 'Фото');
  const gallery = await opened;
  const buffer = await page.screenshot();
  await press(page, 'Назад');
  await expect(page.getByRole('alertdialog')).toContainText('останется черновиком');
  await answer(page, 'Выйти');
  await expect(field(page)).toBeHidden();
  await gallery.setFiles({ name: 'a.png', mimeType: 'image/png', buffer });
  await isKept(page, 'a.png');

  await press(page, 'Создать запись');
  await expect(field(page)).toHaveValue('С картинкой');
  await expect(page.getByText('1/10')).toBeVisible();
  await press(page, 'Сохранить и закрыть');
  await expect(page.getByText('Новость добавлена в гараж')).toBeVisible();
  const [post] = await account.garage();
  expect(post).toMatchObject({ post_text: 'С картинкой', post_attachments: [{ type: 'photo' }] });
});

test.describe('with AI', () => {
  test.use({ data: withAi });

  test('nothing goes out before what was begun has arrived', async ({ page, account }) => {
    await openComposer(page);
    const send = button(page, 'В VK');
    await account.fault({ path: '/ai/process', held: 'request' });
    await field(page).fill('привет. пока');
    await press(page, 'Без ошибок');
    await expect(send).toBeDisabled();
    await account.letGo();
    await expect(send).toBeEnabled();

    // The phone hands the photos over only seconds after its gallery has closed.
    const opened = page.waitForEvent('filechooser');
    await press(page, 'Фото');
    const gallery = await opened;
    await expect(send).toBeDisabled();
    await gallery.setFiles({
      name: 'a.png',
      mimeType: 'image/png',
      buffer: await page.screenshot(),
    });
    await expect(page.getByText('Загружено 1 из 1')).toBeVisible();
    await send.tap();
    await answer(page, 'Отправить');
    await expect(page.getByText('Новость отправлена в VK', { exact: true })).toBeVisible();
    const [post] = await account.wall(TOWN);
    expect(post).toMatchObject({ text: 'Привет. Пока', attachments: [{ type: 'photo' }] });
  });

  test('who doesn’t wait for the AI sends his text as it is', async ({ page, account }) => {
    await openComposer(page);
    await account.fault({ path: '/ai/process', held: 'reply' });
    await field(page).fill('Превет всем');
    await press(page, 'Без ошибок');
    await press(page, 'Не ждать');
    await press(page, 'В VK');
    await answer(page, 'Отправить');
    await expect(page.getByText('Новость отправлена в VK', { exact: true })).toBeVisible();
    expect((await account.wall(TOWN))[0]).toMatchObject({ text: 'Превет всем' });
  });

  test('a failure of the AI is told and leaves the text', async ({ page, account }) => {
    await openComposer(page);
    await field(page).fill('Превет всем');
    const body = { detail: 'Ключ ИИ больше не действует' };
    await account.fault({ path: '/ai/process', status: 400, body });
    await press(page, 'Без ошибок');
    await expect(page.getByRole('alert').getByText(body.detail)).toBeVisible();
    await expect(field(page)).toHaveValue('Превет всем');
    await field(page).fill('Привет всем');
    const blank = { ok: true, result: ' \n ', error: '' };
    await account.fault({ path: '/ai/process', status: 200, body: blank });
    await press(page, 'Без ошибок');
    await expect(page.getByRole('alert').getByText('Неизвестная ошибка AI')).toBeVisible();
    await expect(field(page)).toHaveValue('Привет всем');
  });
});

test('a saved post is edited on in place', async ({ page, account }) => {
  await openComposer(page);
  await field(page).fill('Первая мысль');
  await press(page, 'Сохранить');
  await expect(page.getByText('Новость добавлена в гараж')).toBeVisible();
  await expect(page.getByRole('heading', { name: 'Креатив' })).toBeHidden();
  await expect(field(page)).toHaveValue('Первая мысль');
  await field(page).fill('Вторая мысль');
  await press(page, 'Сохранить и закрыть');
  await expect(field(page)).toBeHidden();
  expect((await account.garage()).map(({ post_text }) => post_text)).toEqual(['Вторая мысль']);
});

test('leaving asks while a post is unsaved, and keeps options without a question', async ({
  page,
}) => {
  await openComposer(page);
  await tick(page, 'Источник (copyright)');
  await page.getByLabel('Источник', { exact: true }).fill('Городской сайт');
  await press(page, 'Назад');
  await expect(field(page)).toBeHidden();
  await press(page, 'Создать запись');
  await expect(page.getByLabel('Источник', { exact: true })).toHaveValue('Городской сайт');

  const text = 'Друзья, в субботу встречаемся на набережной!\n\n'.repeat(40);
  await field(page).fill(text);
  // The space that a phone's keyboard leaves.
  await page.setViewportSize({ width: 412, height: 560 });
  await field(page).press('Control+End');
  await page.keyboard.press('Escape');
  await press(page, 'Остаться');
  await expect(field(page)).toHaveValue(text);
  await press(page, 'Назад');
  await press(page, 'Выйти');
  await expect(field(page)).toBeHidden();
});

test('a post is planned for the minute on screen, whatever the phone’s clock says', async ({
  page,
  account,
}) => {
  await misleadClock(page, account);
  await openComposer(page);
  await field(page).fill('Открываем веранду');
  await tick(page, 'Таймер');
  await press(page, 'Сохранить и закрыть');
  await expect(page.getByText('Новость добавлена в гараж')).toBeVisible();
  // Proposed is a full hour.
  expect((await account.garage())[0]?.scheduled_at).toMatch(/:00:\d\d\./);
});

test('who returns the next morning sees yesterday called so, and can no longer choose it', async ({
  page,
  account,
}) => {
  await account.hideClock();
  await page.clock.install({ time: new Date('2027-03-02T12:00:00Z') });
  await openComposer(page);
  await tick(page, 'Таймер');
  const day = page.getByRole('button', { name: /^Дата: / });
  await expect(day).toHaveAccessibleName('Дата: сегодня');

  await leaveApp(page);
  await page.clock.setSystemTime(new Date('2027-03-03T06:00:00Z'));
  await returnToApp(page);
  await expect(day).toHaveAccessibleName('Дата: вчера');
  await day.tap();
  await expect(page.getByLabel('Дата', { exact: true })).toHaveAttribute('min', '2027-03-03');
});

test.describe('a new account', () => {
  test.use({ data: {} });

  test('sees what has to be done before the first post', async ({ page }) => {
    await openComposer(page);
    await expect(page.getByText('шаг 1 из 3').last()).toBeVisible();
    await field(page).fill('Первый пост');
    await expect(page.getByRole('button', { name: 'Сохранить', exact: true })).toBeDisabled();
  });
});

test('a reworded source line still leads to the source', async ({ page, account }) => {
  const [post] = await account.wall(KITCHEN);
  const address = `https://vk.com/wall-${KITCHEN}_${post?.id}`;
  await page.goto('/');
  const link = page.getByPlaceholder('Ссылка на пост VK или Telegram').first();
  await link.fill(address);
  await page.getByRole('switch', { name: 'Источник' }).tap();
  await press(page, 'В Креатив');
  await field(page).fill('Суп дня');
  const line = page.getByLabel('Строка источника');
  const name = (await line.inputValue()).replace('Источник: ', '');
  await line.fill(`По материалам: ${name}`);
  // The tab with the link has a button of that name, too.
  await expect(link).toBeHidden();
  await button(page, 'В VK').filter({ visible: true }).tap();
  await answer(page, 'Отправить');
  await expect
    .poll(async () => (await account.wall(TOWN))[0]?.text)
    .toBe(`Суп дня\n\nПо материалам: [${address}|${name}]`);
});
