/*
 * Tries the interface's controls by touch and keyboard on a stage page, apart from the app's own
 * screens. The page is built once and served by a service that the tests share through kit; each
 * test loads it afresh, so what one leaves open does not reach the next. Much here is about
 * timing: sheets slide, toasts expire and fingers move in steps, so the tests wait for stillness,
 * replace the clock or send raw touches. Escape plays the part of the back button.
 */
import { buildWeb } from '../../scripts/buildWeb';
import { phone } from '../../scripts/phoneBrowser';
import { startService } from '../../service/startService';
import { testAccount } from '../../service/testing/testAccount';
import { expect, test } from '../fixtures';
import { signedIn } from '../signedIn';
import { isStill } from '../user';

// The page with every control is a build of its own: the app itself does not carry it.
let kit: Awaited<ReturnType<typeof startService>>;

// Keeps the tests in order in one worker. Run in parallel, they could be spread over several
// workers, and beforeAll would build the page in each of them.
test.describe.configure({ mode: 'default' });

test.beforeAll(async () => {
  // Called inside the hook, this extends the hook's own time to four minutes, as the build comes
  // before the service can start.
  test.setTimeout(240_000);
  kit = await startService({ webRoot: await buildWeb('src/ui/Kit.stage.tsx') });
});

// If the build or the start failed, kit was never assigned, despite its type. The optional call
// keeps a second error from covering the first.
test.afterAll(() => kit?.close());

test.beforeEach(({ page }) => page.goto(kit.url));

test('back closes the newest sheet, and none that is busy', async ({ page }) => {
  const below = page.getByRole('button', { name: 'Копировать ссылку' });
  const busy = page.getByRole('button', { name: 'Закончить работу' });
  await page.getByRole('button', { name: 'Открыть лист' }).tap();
  const next = page.getByRole('button', { name: 'Открыть занятый лист' });
  // A sheet that is still sliding moves its buttons, so the tap waits until this one has come to
  // rest.
  await isStill(next);
  await next.tap();
  await expect(busy).toBeInViewport();

  await page.keyboard.press('Escape');
  await page.touchscreen.tap(200, 20);
  // Neither Escape nor the tap near the upper edge may close the busy sheet. The pause gives a
  // closing that was wrongly begun time to finish, so that the tap on the sheet's button would
  // fail.
  await page.waitForTimeout(600);
  await busy.tap();
  await page.keyboard.press('Escape');
  await expect(busy).not.toBeAttached();
  await expect(below).toBeInViewport();

  await page.keyboard.press('Escape');
  await expect(below).not.toBeAttached();
});

test('screen readers are in the newest sheet or window, and then again where they were', async ({
  page,
}) => {
  const control = (name: string) => page.getByRole('button', { name });
  const focus = page.locator(':focus');
  await control('Открыть лист').tap();
  await expect(focus).toContainText('Что сделать с постом?');
  // Role queries skip what is hidden from assistive technology. A count of zero therefore means
  // that screen readers cannot reach the opener behind the sheet, not that it has left the page.
  await expect(control('Открыть лист')).toHaveCount(0);

  await control('Открыть занятый лист').tap();
  await expect(focus).toContainText('Публикуем');
  await expect(control('Открыть занятый лист')).toHaveCount(0);
  await control('Закончить работу').tap();
  await page.keyboard.press('Escape');
  // Focus goes back one layer at a time: first to the button in the lower sheet that opened the
  // upper one, then to the button on the page.
  await expect(control('Открыть занятый лист')).toBeFocused();
  await page.keyboard.press('Escape');
  await expect(control('Открыть лист')).toBeFocused();

  await control('10:30').tap();
  await expect(page.getByLabel('Время')).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(control('10:30')).toBeFocused();
});

test('the second touch of a double tap neither closes a sheet nor blocks the page', async ({
  page,
}) => {
  const opener = page.getByRole('button', { name: 'Меню поста «Афиша»' });
  await opener.scrollIntoViewIfNeeded();
  const { x = 0, y = 0 } = (await opener.boundingBox()) ?? {};
  // Touches at bare coordinates do not wait for the target to be free, as a locator's tap would.
  // The second one can thus land on whatever the first has just put there.
  await page.touchscreen.tap(x + 10, y + 10);
  await page.touchscreen.tap(x + 10, y + 10);
  const action = page.getByRole('button', { name: 'Удалить пост' });
  await expect(action).toBeInViewport({ ratio: 1 });
  await isStill(action);
  // The same spot is touched once more, now that the sheet is at rest, and this time it has to
  // close. The opener's tap after it succeeds only if no invisible layer is left over the page.
  await page.touchscreen.tap(x + 10, y + 10);
  await expect(action).not.toBeAttached();
  await opener.tap();
  await expect(action).toBeInViewport({ ratio: 1 });
});

test('a sheet about a chosen post: another can be chosen while it closes, typed text stays', async ({
  page,
}) => {
  const menuButton = (name: string) => page.getByRole('button', { name: `Меню поста «${name}»` });
  const heading = (name: string) => page.getByRole('heading', { name, exact: true });
  await menuButton('Афиша').tap();
  await expect(page.getByRole('button', { name: 'Удалить пост' })).toBeInViewport({ ratio: 1 });
  await page.getByRole('button', { name: 'Удалить пост' }).tap();
  await page.getByRole('button', { name: 'Отмена' }).tap();

  await page.keyboard.press('Escape');
  // The click is made from within the page, so it neither waits for the closing sheet nor is
  // stopped by it. The heading then has to be that of the newly chosen post.
  await menuButton('Погода').evaluate((button: HTMLElement) => button.click());
  await expect(heading('Погода')).toBeInViewport();
  const timer = page.getByRole('button', { name: 'Удалить по таймеру' });
  await isStill(timer);
  await timer.tap();

  const field = page.getByPlaceholder('Например, завтра в 10');
  await field.fill('вчера');
  await page.keyboard.press('Escape');
  await page.getByRole('button', { name: 'Остаться' }).tap();
  // The text is still "вчера", so the refusal of a past time also proves that staying has kept
  // what was typed. With "завтра" the same button closes the sheet.
  await page.getByRole('button', { name: 'Поставить' }).tap();
  await expect(page.getByText('Время удаления должно быть в будущем')).toBeVisible();
  await field.fill('завтра');
  await page.getByRole('button', { name: 'Поставить' }).tap();
  await expect(field).not.toBeAttached();
});

test('the newest toast takes the place, and offers support when it speaks of it', async ({
  page,
}) => {
  // The page is already open, but no toast has been shown yet, so the first toast's timer already
  // runs on the replaced clock.
  await page.clock.install();
  await page.getByRole('button', { name: 'Опубликовать', exact: true }).tap();
  await expect(page.getByText('Сохранено')).toBeVisible();
  await page.getByRole('button', { name: 'Удалить', exact: true }).first().tap();
  await expect(page.getByText('Сохранено')).not.toBeAttached();
  // The toast before would have gone by now and must not take this one along.
  await page.clock.runFor(3500);
  await page.getByRole('button', { name: 'Поддержка' }).tap();
  await expect(page.getByText('Не удалось опубликовать')).not.toBeAttached();
});

test('a beacon opens help at its heading', async ({ browser }) => {
  const account = await testAccount(kit.url);
  // The ready-made page is not used, because this test signs in with an account of the kit's own
  // service. The new page brings its own context, which closes along with it.
  const page = await browser.newPage({ ...phone, ...signedIn(kit.url, account) });
  await page.goto(kit.url);
  await page.getByRole('button', { name: 'Справка: Расписание парсера' }).tap();
  await expect(page.getByRole('tab', { name: 'Парсеры' })).toBeInViewport();
  const heading = page.getByRole('heading', { name: 'Расписание' });
  // The position is counted from the top of the window and polled, as scrolling may take a while.
  // A heading that is merely somewhere in the text does not pass.
  await expect.poll(async () => (await heading.boundingBox())?.y).toBeLessThan(250);
  await page.keyboard.press('Escape');
  await expect(heading).toBeHidden();
  await page.close();
});

test('a menu stays inside the window and closes without a choice', async ({ page }) => {
  const button = page.getByRole('button', { name: 'Меню записи' });
  // Puts the button at the lower edge, where a menu that simply opened downwards would be cut off.
  // The ratio of 1 demands that its entry is visible in full.
  await button.evaluate((element) => element.scrollIntoView({ block: 'end' }));
  await button.tap();
  await expect(page.getByRole('button', { name: 'Стереть запись' })).toBeInViewport({ ratio: 1 });
  await page.keyboard.press('Escape');
  await expect(page.getByText('Стереть запись')).not.toBeAttached();
  await button.tap();
  await page.getByRole('button', { name: 'Изменить запись' }).tap();
  await expect(page.getByText('Изменить запись')).toBeVisible();
});

test('pictures turn by a swipe, grow by two fingers and keep their place in a turned window', async ({
  page,
}) => {
  const screen = await page.context().newCDPSession(page);
  /** Moves fingers from one place to another; each is given as [x, y]. */
  const drag = async (from: number[][], to: number[][]) => {
    for (let step = 0; step <= 10; step++) {
      const touchPoints = from.map(([x = 0, y = 0], id) => ({
        id,
        x: x + (((to[id]?.[0] ?? x) - x) * step) / 10,
        y: y + (((to[id]?.[1] ?? y) - y) * step) / 10,
      }));
      const type = step === 0 ? 'touchStart' : 'touchMove';
      await screen.send('Input.dispatchTouchEvent', { type, touchPoints });
      await page.waitForTimeout(16);
    }
    await screen.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
  };
  const width = async () =>
    (await page.getByAltText('Изображение 3 из 3').boundingBox())?.width ?? 0;

  await page.getByRole('button', { name: 'Три картинки' }).tap();
  await expect(page.getByText('2 / 3')).toBeVisible();
  await drag([[340, 450]], [[60, 450]]);
  await expect(page.getByText('3 / 3')).toBeVisible();

  const before = await width();
  // The fingers go from 30 to 290 pixels apart, more than nine times the distance, so a width of
  // over twice the old one leaves ample room for a limit on the enlargement.
  await drag(
    [
      [190, 450],
      [220, 450],
    ],
    [
      [60, 450],
      [350, 450],
    ],
  );
  await expect.poll(width).toBeGreaterThan(before * 2);
  // With the picture enlarged, a single finger moves it about instead of turning to the neighbour.
  await drag([[200, 450]], [[240, 500]]);
  await expect(page.getByText('3 / 3')).toBeVisible();

  await page.setViewportSize({ width: 915, height: 412 });
  await expect(page.getByText('3 / 3')).toBeInViewport();
  await page.keyboard.press('Escape');
  await expect(page.getByText('3 / 3')).not.toBeAttached();
});

test('a date dialog reports a choice or a dismissal', async ({ page }) => {
  await page.getByRole('button', { name: '03.05.2027' }).tap();
  await page.getByLabel('Дата').fill('2027-06-15');
  await page.keyboard.press('Escape');
  // Finding the button under its old date shows that Escape has discarded the date filled in
  // before. Only "ОК" passes the choice on, and 2027-06-15 then reads 15.06.2027.
  await page.getByRole('button', { name: '03.05.2027' }).tap();
  await page.getByLabel('Дата').fill('2027-06-15');
  await page.getByRole('button', { name: 'ОК', exact: true }).tap();
  await page.getByRole('button', { name: '10:30' }).tap();
  await page.getByLabel('Время').fill('08:05');
  await page.getByRole('button', { name: 'ОК', exact: true }).tap();
  await expect(page.getByRole('button', { name: '15.06.2027' })).toBeVisible();
  await expect(page.getByRole('button', { name: '08:05' })).toBeVisible();
});
