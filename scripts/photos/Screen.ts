import type { Page } from '@playwright/test';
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
  page.getByLabel(label).first().fill(text);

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
