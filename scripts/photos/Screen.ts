import type { Page } from '@playwright/test';
import type { AccountData } from '../../service/world';

export type Screen = {
  name: string;
  /** Texts or labels to press one after another, or what else to do. */
  steps: (string | ((page: Page) => Promise<unknown>))[];
  /** A component's own page in place of the app. */
  stage?: string;
  signedOut?: boolean;
  /** An account of its own in place of the demo's. */
  data?: AccountData;
  /** On its side. */
  landscape?: boolean;
};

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

export const row = (name: string) => (page: Page) =>
  page.getByRole('button', { name, exact: true }).last().click();

export const pause = (page: Page) => page.waitForTimeout(2500);
