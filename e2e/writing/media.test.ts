/*
 * Drives the attachments of a post draft through uploads that fail, stall, lose their connection
 * or are cut off by a reload. A fixture of the worker builds the page and starts the service, and
 * its address becomes the baseURL that the tests load. Most faults are set on /uploads before
 * photos are chosen; the outcome is then read from the counters on the page and, for duplicates,
 * from the log of requests.
 */
import type { Page } from '@playwright/test';
import { buildWeb } from '../../scripts/buildWeb';
import { startService } from '../../service/startService';
import { test as base, expect } from '../fixtures';
import { addPhotos } from '../user';

// The attachments of a draft on a page of their own, with a service of their own.
const test = base.extend<object, { stage: string }>({
  stage: [
    // biome-ignore lint/correctness/noEmptyPattern: the form that Playwright asks for
    async ({}, use) => {
      const service = await startService({
        webRoot: await buildWeb('src/post/media/Media.stage.tsx'),
      });
      await use(service.url);
      await service.close();
    },
    { scope: 'worker', timeout: 240_000 },
  ],
  baseURL: ({ stage }, use) => use(stage),
});

// Tests in this mode run in order in one worker even where the configuration is fully parallel, so
// they can share one build of the stage.
test.describe.configure({ mode: 'default' });
test.beforeEach(({ page }) => page.goto('/'));

const draft = (page: Page) => page.getByTestId('draft');

const choosePhotos = (page: Page, ...names: string[]) =>
  addPhotos(page, draft(page).getByRole('button', { name: 'Фото', exact: true }), ...names);

test('photos go up one after another; one that failed stays and is tried again', async ({
  page,
  account,
}) => {
  // The first upload is held, which lets the three others be seen waiting. Once let go it gets
  // 503, and the remaining ones still go up.
  await account.fault({ method: 'POST', path: '/uploads', held: 'request', status: 503 });
  await choosePhotos(page, 'pie-1', 'cat-2', 'sea-3', 'town-4');
  await expect(page.getByText('В очереди')).toHaveCount(3);
  await account.letGo();
  await expect(draft(page).getByRole('button', { name: /^Повторить/ })).toBeVisible();
  await expect(
    page.getByText('Сервер временно недоступен. Попробуйте через минуту. Загружено 3 из 4'),
  ).toBeVisible();

  await page.getByRole('button', { name: 'Сохранить' }).tap();
  await page.getByRole('button', { name: 'Отмена' }).tap();
  await expect(page.getByText('В посте: 3')).toBeVisible();

  await draft(page)
    .getByRole('button', { name: /^Повторить/ })
    .tap();
  await expect(page.getByText('В посте: 4')).toBeVisible();
  const sent = (await account.log('POST', '/uploads')).length;
  // cat-2 is in the post already and is chosen twice here: the pair counts as one, no further POST
  // is sent, and the post still saves with four photos.
  await choosePhotos(page, 'cat-2', 'cat-2');
  await expect(page.getByText('Загружено 1 из 1')).toBeVisible();
  expect(await account.log('POST', '/uploads')).toHaveLength(sent);
  await page.getByRole('button', { name: 'Сохранить' }).tap();
  await expect(page.getByText('Сохранено: 4')).toBeVisible();
});

test('on a slow line photos take as long as they need', async ({ page }) => {
  // A minute lasts a second.
  await page.addInitScript(() => {
    // Waits under 30 seconds keep their length and longer ones shrink sixtyfold: 29 000 stays 29
    // 000, while 60 000 becomes 1000.
    const shorten = (ms = 0) => (ms < 30_000 ? ms : ms / 60);
    const start = window.setTimeout;
    window.setTimeout = ((act: TimerHandler, ms?: number) =>
      start(act, shorten(ms))) as typeof setTimeout;
    const { prototype } = XMLHttpRequest;
    const timeout = Object.getOwnPropertyDescriptor(prototype, 'timeout');
    // The timeout of a request is set through an accessor on the prototype, so replacing it there
    // reaches every XMLHttpRequest of the page.
    Object.defineProperty(prototype, 'timeout', {
      set(ms: number) {
        timeout?.set?.call(this, shorten(ms));
      },
    });
  });
  // Init scripts run only on later navigations, and beforeEach has loaded the page already.
  await page.reload();
  const line = await page.context().newCDPSession(page);
  // Throughput is in bytes per second, with -1 for no limit. Two files of 500 000 bytes need over
  // three seconds at 300 000, and each alone about 1.7, longer than the shortened minute.
  const speed = { offline: false, latency: 0, downloadThroughput: -1, uploadThroughput: 300_000 };
  await line.send('Network.emulateNetworkConditions', speed);
  const dialog = page.waitForEvent('filechooser');
  await draft(page).getByRole('button', { name: 'Фото', exact: true }).tap();
  const files = ['pie', 'cat'].map((name) => ({
    name: `${name}.jpg`,
    mimeType: 'image/jpeg',
    buffer: Buffer.alloc(500_000, name),
  }));
  await (await dialog).setFiles(files);
  await expect(page.getByText('В посте: 2')).toBeVisible();
});

test('after a moment without a connection the photos go on by themselves', async ({
  page,
  account,
}) => {
  // One request is lost and another is turned away with 429 and a wait of one second. The test
  // presses no retry button, so both photos must arrive by the app's own attempts.
  await account.fault(
    { method: 'POST', path: '/uploads', lost: 'request' },
    { method: 'POST', path: '/uploads', status: 429, headers: { 'retry-after': '1' } },
  );
  await choosePhotos(page, 'pie-1', 'cat-2');
  const notice = page.getByText('Нет связи с сервером. Загрузка продолжится сама');
  await expect(notice).toBeVisible();
  await expect(page.getByText('В посте: 2')).toBeVisible({ timeout: 15_000 });
});

test('photos that find no place are told', async ({ page }) => {
  const names = Array.from({ length: 11 }, (_, index) => `sea-${index + 1}`);
  await choosePhotos(page, ...names);
  await expect(page.getByText('Загружено 10 из 11')).toBeVisible();
  await expect(page.getByText('В посте: 10')).toBeVisible();
});

test('a photo taken away during its upload does not come back', async ({ page, account }) => {
  await account.fault({ method: 'POST', path: '/uploads', held: 'request', times: 2 });
  await choosePhotos(page, 'pie-1', 'cat-2');
  await draft(page).getByRole('button', { name: 'Удалить вложение 1' }).tap();
  await page.getByRole('button', { name: 'Удалить', exact: true }).tap();
  await account.letGo();
  await expect(page.getByText('Загружено 1 из 1')).toBeVisible();
  await expect(page.getByText('В посте: 1')).toBeVisible();
  // The count is right at once, so it is checked again after half a second, in case a late reply
  // brings the photo back.
  await page.waitForTimeout(500);
  await expect(page.getByText('В посте: 1')).toBeVisible();
});

test('an upload that a reload interrupted goes on', async ({ page, account }) => {
  // The delay of five seconds keeps the first upload unfinished until the reload, so the photo can
  // only come from an upload that went on afterwards.
  await account.fault({ method: 'POST', path: '/uploads', delay: 5000, lost: 'request' });
  await choosePhotos(page, 'pie-1');
  await expect(draft(page).getByText('0%')).toBeVisible();
  await page.waitForTimeout(300);
  await page.reload();
  await expect(page.getByText('В посте: 1')).toBeVisible();
});

test('a photo by its address, full screen', async ({ page }) => {
  await choosePhotos(page, 'pie-1', 'cat-2');
  await expect(page.getByText('В посте: 2')).toBeVisible();
  await draft(page).getByRole('button', { name: 'По URL' }).tap();
  const field = page.getByRole('textbox', { name: 'URL изображения' });
  await field.fill('example.com/photo.jpg');
  await page.getByRole('button', { name: 'Добавить' }).tap();
  await expect(page.getByText('URL должен начинаться с http:// или https://')).toBeVisible();
  // Blanks around the address are no obstacle, and the picture comes from the service itself, so
  // no outside host is needed.
  await field.fill(` ${new URL('/uploads/drawn/town-5-900x700.svg', page.url())} `);
  await page.getByRole('button', { name: 'Добавить' }).tap();
  await expect(page.getByText('В посте: 3')).toBeVisible();

  const pictures = draft(page).getByRole('button', { name: /^Открыть фото/ });
  await expect(pictures).toHaveCount(3);

  await pictures.nth(0).tap();
  await expect(page.getByRole('button', { name: 'Закрыть' })).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(page.getByRole('button', { name: 'Закрыть' })).not.toBeAttached();
});
