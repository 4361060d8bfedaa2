import type { Page, Route } from '@playwright/test';
import { button } from '../../e2e/user';
import type { AccountData } from '../../service/world';

export type Screen = {
  name: string;
  /** Texts or labels to press one after another, or functions that do something else. */
  steps: (string | ((page: Page) => Promise<unknown>))[];
  /** A `*.stage.tsx` to open instead of the app. */
  stage?: string;
  signedOut?: boolean;
  /** The data of the account; by default the demo account's. */
  data?: AccountData;
  landscape?: boolean;
};

/** Takes one step on the way to a screen. */
export async function take(page: Page, step: Screen['steps'][number]) {
  if (typeof step !== 'string') return step(page);
  const named = page.getByRole('button', { name: step }).or(page.getByRole('tab', { name: step }));
  const target = named.or(page.getByText(step, { exact: true })).filter({ visible: true });
  await target.first().click();
  await page.waitForTimeout(300);
}

export const type = (label: string, text: string) => (page: Page) =>
  page.getByLabel(label).and(page.locator('input, textarea')).first().fill(text);

export const open = (heading: string) => (page: Page) =>
  page.getByRole('heading', { name: heading }).first().click();

export const scrollTo = (text: string) => (page: Page) =>
  page
    .getByText(text, { exact: true })
    .first()
    .evaluate((element) => element.scrollIntoView({ block: 'center' }));

export const down = async (page: Page) => {
  await page.mouse.move(150, 400);
  await page.mouse.wheel(0, 5000);
};

export const row = (name: string) => (page: Page) => button(page, name).last().click();

/** Opens the community's page from «Сообщества VK». */
export const townCard = (page: Page) =>
  page.getByRole('button', { name: 'Город у моря' }).filter({ hasText: 'id ' }).click();

export const pause = (page: Page) => page.waitForTimeout(2500);

export const goOffline = (page: Page) => page.context().setOffline(true);

/** From now on the service answers these requests so; without a reply there is no connection. */
export const fail =
  (method: string, path: string, reply?: Parameters<Route['fulfill']>[0]) => (page: Page) =>
    page.route(`**/api/v1${path}`, (route) => {
      if (route.request().method() !== method) return route.fallback();
      return reply ? route.fulfill(reply) : route.abort();
    });

/** Restarts the app without its persisted cache. */
export const restart = async (page: Page) => {
  // The old page still writes to its cache while it goes.
  await page.addInitScript(() => {
    for (const key of Object.keys(localStorage)) {
      if (!key.includes('auth_session')) localStorage.removeItem(key);
    }
  });
  await page.reload();
};

/** The keyboard takes its part of the display. */
export const openKeyboard = async (page: Page) => {
  const { width, height } = page.viewportSize() ?? { width: 360, height: 800 };
  await page.setViewportSize({ width, height: Math.round(height * 0.55) });
};
