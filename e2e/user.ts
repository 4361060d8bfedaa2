import { expect, type Locator, type Page } from '@playwright/test';
import type { TestAccount } from '../service/testing/testAccount';

// What a user does on any screen.

/** Starts the app and goes to a tab. */
export async function openTab(page: Page, name: string) {
  await page.goto('/');
  const tab = page.getByRole('tab', { name });
  await tab.tap();
  // Until its page is at rest, it takes no touches.
  await expect(tab).toHaveAttribute('aria-selected', 'true');
}

/** Matches a button or tab by its title, after which its name can go on with a second line or a count. */
export const beginsWith = (title: string | RegExp) =>
  typeof title === 'string' ? new RegExp(`^${RegExp.escape(title)}((,| \\d).*)?$`, 's') : title;

/** A button, or one of several choices. */
export const button = (page: Page, title: string | RegExp) => {
  const name = beginsWith(title);
  return page.getByRole('button', { name }).or(page.getByRole('radio', { name }));
};

export const press = (page: Page, name: string | RegExp) => button(page, name).tap();

/** Opens a post of the wall with its comments. A press on its text selects the text. */
export const openWallPost = (page: Page, text: string) =>
  page.getByRole('button', { name: new RegExp(`^Комментарии: \\d+, .*${text}`) }).tap();

export const tick = (page: Page, name: string) =>
  page.getByRole('checkbox', { name, exact: true }).tap();

/** Answers the question that the app asks. */
export const answer = (page: Page, name: string) =>
  page.getByRole('alertdialog').getByRole('button', { name }).tap();

/** Waits until an element no longer moves: a tap on a sheet that is still sliding would miss it. */
export async function isStill(target: Locator) {
  let before: string | undefined;
  await expect
    .poll(
      async () => {
        const last = before;
        before = JSON.stringify(await target.boundingBox());
        return before === last;
      },
      { intervals: [200] },
    )
    .toBe(true);
}

/**
 * After a lost reply the app asks for some ten seconds what became of the request. Lets them pass in a moment, until
 * the app gives up and says so.
 */
export async function waitInVain(page: Page, message: string | RegExp) {
  await page.clock.install();
  const shown = page.getByText(message);
  await expect(async () => {
    await page.clock.fastForward(1000);
    await expect(shown).toBeVisible({ timeout: 200 });
  }).toPass({ timeout: 15_000, intervals: [0] });
}

/** Waits until typed text is stored on the device, so that it survives the end of the app. */
export const isKept = (page: Page, text: string) =>
  expect
    .poll(() =>
      page.evaluate(
        (typed) =>
          Object.values(localStorage).some((each) => each.replaceAll('\\', '').includes(typed)),
        `"${text}"`,
      ),
    )
    .toBe(true);

const turnTo = (page: Page, state: 'hidden' | 'visible') =>
  page.evaluate((visibilityState) => {
    Object.defineProperty(document, 'visibilityState', {
      value: visibilityState,
      configurable: true,
    });
    document.dispatchEvent(new Event('visibilitychange'));
  }, state);

/** Puts the app into the background. */
export const leaveApp = (page: Page) => turnTo(page, 'hidden');
export const returnToApp = (page: Page) => turnTo(page, 'visible');

/** The user chooses another community on his other device, and comes back. */
export async function switchElsewhere(page: Page, account: TestAccount, community: number) {
  await leaveApp(page);
  await account.request('PUT', '/settings/active-group', { group_id: String(community) });
  await returnToApp(page);
}

/** The phone's clock is three minutes fast, and no reply tells it so. */
export async function misleadClock(page: Page, account: TestAccount) {
  await account.hideClock();
  await page.clock.install({ time: Date.now() + 3 * 60_000 });
}

/** Adds photos that the local service draws, such as "sea-1". */
export async function addPhotos(page: Page, opener: Locator, ...names: string[]) {
  const files = names.map(async (name) => {
    const drawn = await page.request.get(`/uploads/drawn/${name}-900x700.svg`);
    return { name: `${name}.svg`, mimeType: 'image/svg+xml', buffer: await drawn.body() };
  });
  const dialog = page.waitForEvent('filechooser');
  await opener.tap();
  await (await dialog).setFiles(await Promise.all(files));
}

/** Keeps the device from finding its place, which takes half a minute indoors, until the returned function is called. */
export async function holdPlace(page: Page) {
  await page.addInitScript(() => {
    const coords = { latitude: 55.75, longitude: 37.61 };
    const found = new Promise((resolve) => addEventListener('found', resolve));
    navigator.geolocation.getCurrentPosition = (take) =>
      void found.then(() => take({ coords } as GeolocationPosition));
  });
  return () => page.evaluate(() => void dispatchEvent(new Event('found')));
}
