import { buildWeb } from '../scripts/buildWeb';
import { startService } from '../service/startService';
import { expect, photo, test } from './fixtures';

// The page with every control is a build of its own: the app itself does not carry it.
let kit: Awaited<ReturnType<typeof startService>>;

test.describe.configure({ mode: 'default' });

test.beforeAll(async () => {
  test.setTimeout(240_000);
  kit = await startService({ webRoot: await buildWeb('src/ui/Kit.stage.tsx') });
});

test.afterAll(() => kit?.close());

test.beforeEach(({ page }) => page.goto(kit.url));

test('every control can be looked at', async ({ page }) => {
  test.slow();
  const places = ['Все', 'Отложить', 'Вишня', 'Повторить'];
  for (const [index, name] of places.entries()) {
    const control = page.getByText(name, { exact: true }).first();
    await control.evaluate((element) => element.scrollIntoView({ block: 'center' }));
    await photo(page, `kit-${index + 1}`);
  }
});

test('back closes the newest sheet, and none that is busy', async ({ page }) => {
  const below = page.getByRole('button', { name: 'Копировать ссылку' });
  const busy = page.getByRole('button', { name: 'Закончить работу' });
  await page.getByRole('button', { name: 'Открыть лист' }).tap();
  await page.getByRole('button', { name: 'Открыть занятый лист' }).tap();
  await expect(busy).toBeInViewport();

  await page.keyboard.press('Escape');
  await page.touchscreen.tap(200, 20);
  await page.waitForTimeout(600);
  await busy.tap();
  await page.keyboard.press('Escape');
  await expect(busy).not.toBeAttached();
  await expect(below).toBeInViewport();

  await page.keyboard.press('Escape');
  await expect(below).not.toBeAttached();
});

test('the newest toast takes the place, and offers support when it speaks of it', async ({
  page,
}) => {
  await page.getByRole('button', { name: 'Опубликовать', exact: true }).tap();
  await expect(page.getByText('Сохранено')).toBeVisible();
  await page.getByRole('button', { name: 'Удалить', exact: true }).first().tap();
  await expect(page.getByText('Сохранено')).not.toBeAttached();
  // The toast before would have gone by now and must not take this one along.
  await page.waitForTimeout(3500);
  await page.getByRole('button', { name: 'Поддержка' }).tap();
  await expect(page.getByText('Не удалось опубликовать')).not.toBeAttached();
});
