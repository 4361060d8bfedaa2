/*
 * Tests the shared writing tools on a stage page instead of the whole app. The stage fixture
 * builds that page and starts a service for it once per worker, and baseURL sends the browser
 * there. Before each test the page is loaded and the last button awaited; then the test fills the
 * field, presses a tool and compares text, caret or messages. The account's data sets up the AI,
 * one AI button and the replacement of ё by е.
 */
import type { Page } from '@playwright/test';
import { buildWeb } from '../../scripts/buildWeb';
import { connectedAccount } from '../../service/demo/connectedAccount';
import { startService } from '../../service/startService';
import { test as base, expect } from '../fixtures';
import { button } from '../user';

type Stage = Awaited<ReturnType<typeof startService>>;

// The parts that the editors share, on a page of their own.
const test = base.extend<object, { stage: Stage }>({
  stage: [
    // biome-ignore lint/correctness/noEmptyPattern: Playwright reads the wanted fixtures from the pattern.
    async ({}, use) => {
      const stage = await startService({
        webRoot: await buildWeb('src/post/Writing.stage.tsx'),
      });
      // The worker's tests run while this call is pending, so the service may be closed only after
      // it.
      await use(stage);
      await stage.close();
    },
    { scope: 'worker', timeout: 240_000 },
  ],
  // Makes the '/' that is opened before each test lead to the stage.
  baseURL: ({ stage }, use) => use(stage.url),
});

test.use({
  data: connectedAccount({
    ai_provider: 'proxyapi',
    ai_api_key_proxyapi: 'key',
    ai_custom_buttons: [{ label: 'Вопрос', prompt: 'Задай вопрос', enabled: true }],
    text_replacements: [{ find: 'ё', replace: 'е' }],
  }),
});

const field = (page: Page) => page.getByLabel('Текст поста').first();
const press = (page: Page, name: string) => button(page, name).first().tap();
const readCaret = (page: Page) =>
  field(page).evaluate((input) => (input as HTMLTextAreaElement).selectionStart);

test.beforeEach(async ({ page }) => {
  await page.goto('/');
  // This button arrives last, with the settings, and moves what is below it.
  await expect(page.getByRole('button', { name: 'Вопрос' })).toBeVisible();
});

test('a tool leaves the caret where the user writes, and the way back open', async ({ page }) => {
  await field(page).fill('Мёд  и чай.  Ждём  вас');
  // One step left for each of these 11 characters takes the caret from 22, the end of the text, to
  // 11, just behind «чай.». The cleaning removes one space before that point, so the caret belongs
  // at 10 afterwards; at the end of the text it would be at 19.
  for (const _ of ' Ждём  вас.') await field(page).press('ArrowLeft');
  expect(await readCaret(page)).toBe(11);
  await press(page, 'Чистка');
  await expect(field(page)).toHaveValue('Мёд и чай. Ждём вас');
  await expect.poll(() => readCaret(page)).toBe(10);

  await field(page).pressSequentially(' С тортом!');
  await expect(field(page)).toHaveValue('Мёд и чай. С тортом! Ждём вас');
  // The first tap returns to the text before the cleaning, although more was typed since. The
  // second brings back what the first replaced, with the typed words in it.
  await press(page, 'Вернуть');
  await expect(field(page)).toHaveValue('Мёд  и чай.  Ждём  вас');
  await press(page, 'Вернуть');
  await expect(field(page)).toHaveValue('Мёд и чай. С тортом! Ждём вас');
});

test('neither a replacement nor the AI changes the name of a variable', async ({ page }) => {
  // The text has a ё and a space before a comma both outside and inside the braces. The
  // replacement corrects the first ё and the AI the first comma, while the part in braces must
  // stay letter for letter.
  await field(page).fill('Моё море , {тёплое , море}');
  await press(page, 'Замена');
  await expect(field(page)).toHaveValue('Мое море , {тёплое , море}');
  await press(page, 'Без ошибок');
  await expect(field(page)).toHaveValue('Мое море, {тёплое , море}');
});

test('a refused AI request tells the reason and leaves everything as it was', async ({
  page,
  account,
}) => {
  await account.fault({ path: '/ai/process', status: 402, body: { detail: 'Кончились деньги' } });
  await field(page).fill('привет. пока');
  await press(page, 'Без ошибок');
  await expect(page.getByText('Кончились деньги')).toBeVisible();
  await expect(field(page)).toHaveValue('привет. пока');
  // Nothing was replaced, so there must be nothing to take back.
  await expect(page.getByRole('button', { name: 'Вернуть', exact: true })).toHaveCount(0);

  // The fault was not cleared, yet this request succeeds: it held for the first one alone. Success
  // must also remove the old message.
  await press(page, 'Без ошибок');
  await expect(field(page)).toHaveValue('Привет. Пока');
  await expect(page.getByText('Кончились деньги')).toHaveCount(0);
});

test('a slow AI never overwrites a text that changed meanwhile', async ({ page }) => {
  // The route keeps the request waiting and puts its release into reply. Called before the request
  // has come, reply would do nothing and the request would wait on.
  let reply = () => {};
  await page.route('**/ai/process', (route) => {
    reply = () => route.continue();
  });
  await field(page).fill('привет');
  await press(page, 'Вопрос');
  await expect(page.getByText('AI обрабатывает…')).toBeVisible();
  await expect(field(page)).not.toBeEditable();
  // The field is locked while the AI works, so the text is changed by another button. The late
  // answer must then be dropped, and the field unlocked.
  await press(page, 'Текст из шаблона');
  reply();
  await expect(page.getByText('Текст изменился, нажмите ещё раз')).toBeVisible();
  await expect(field(page)).toHaveValue('Текст шаблона');
  await expect(field(page)).toBeEditable();
});

test('neither a wrong tap nor a broken paste loses the text', async ({ page }) => {
  await field(page).fill('Важный текст');
  // A paste of nothing but private-use characters, which have no standard meaning, must not
  // replace the text.
  await field(page).fill('\uE000'.repeat(30));
  await expect(field(page)).toHaveValue('Важный текст');

  await press(page, 'Очистить');
  await expect(field(page)).toHaveValue('');
  await field(page).fill('Новый');
  // «Вернуть» swaps the cleared text with the one typed since, so a second tap brings «Новый» back
  // and neither is lost.
  await press(page, 'Вернуть');
  await expect(field(page)).toHaveValue('Важный текст');
  await press(page, 'Вернуть');
  await expect(field(page)).toHaveValue('Новый');
});

test('the preview shows the start of a long text and every photo', async ({ page }) => {
  await field(page).fill(`${'Слово '.repeat(40)}конец`);
  await press(page, 'Предпросмотр новости');
  await expect(page.getByText('Читать дальше')).toBeVisible();
  await expect(page.getByText('+2')).toBeVisible();
  await press(page, 'Читать дальше');
  await expect(page.getByText(/Слово конец$/).last()).toBeVisible();

  await page.getByLabel('Фото 2 из 6').tap();
  await expect(page.getByText('2 / 6')).toBeVisible();
  // Escape closes one layer at a time: the photo first, then the preview.
  await page.keyboard.press('Escape');
  await expect(page.getByText('2 / 6')).toHaveCount(0);
  await page.keyboard.press('Escape');
  await expect(page.getByText('Предпросмотр', { exact: true })).toHaveCount(0);
});

test('a conflict is a choice that nothing closes while it is being carried out', async ({
  page,
}) => {
  await press(page, 'Конфликт');
  await press(page, 'Посмотреть новую версию');
  await expect(page.getByText('Запись только что изменили')).toHaveCount(0);
  await expect(page.getByText('Отменено')).toHaveCount(0);

  await press(page, 'Конфликт');
  await press(page, 'Оставить мои правки');
  // Escape comes while the choice is being carried out and must not close the question, which
  // returns with a second conflict. Only the next Escape counts as cancelling.
  await page.keyboard.press('Escape');
  await expect(page.getByText(/^Запись снова изменили/)).toBeInViewport();
  await page.keyboard.press('Escape');
  await expect(page.getByText('Отменено')).toBeVisible();
  await expect(page.getByText(/^Запись снова изменили/)).toHaveCount(0);
});

test('a community is chosen from a sheet', async ({ page }) => {
  await press(page, 'Сменить группу');
  const chosen = page.getByRole('radio', { checked: true });
  await expect(chosen).toBeInViewport();
  const next = page.getByRole('radio', { checked: false }).first();
  // The name is read before the tap, because the locator means the first unchecked community at
  // the time of use and would later find another one.
  const name = (await next.getAttribute('aria-label')) ?? '';
  await next.tap();
  await expect(chosen).toHaveCount(0);
  await press(page, 'Сменить группу');
  await expect(chosen).toHaveAccessibleName(name);
});
