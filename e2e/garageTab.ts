import type { Page } from '@playwright/test';
import { TOWN } from '../service/demo/communities';
import { connectedAccount } from '../service/demo/connectedAccount';
import { openTab } from './user';

const HOUR = 3_600_000;
// The browser of the tests lives by Moscow's time.
const AHEAD = 3 * HOUR;

/** A moment on the clock of the page, some days from today. */
export function onDay(days: number, hour: number, minute = 0) {
  const today = Math.floor((Date.now() + AHEAD) / (24 * HOUR));
  return new Date(((today + days) * 24 + hour) * HOUR + minute * 60_000 - AHEAD);
}

export const inHours = (hours: number) => new Date(Date.now() + hours * HOUR).toISOString();
export const uuid = (number: number) =>
  `01890000-0000-7000-8000-${String(number).padStart(12, '0')}`;

/** An account whose community in use has these posts in its garage. */
export const inTown = (posts: Record<string, unknown>[]) => ({
  ...connectedAccount(),
  garage: posts.map((post, index) => ({
    id: uuid(index + 1),
    post_id: uuid(index + 100_001),
    target_group: String(TOWN),
    ...post,
  })),
});

export async function openGarage(page: Page) {
  await openTab(page, 'Гараж');
}

export const section = (page: Page, title: string) => page.getByRole('heading', { name: title });

const nextYear = (new Date().getFullYear() + 1) % 100;
/** Seven posts, all still to come on any day of the year. */
export const sevenPosts = `от 1.08.${nextYear} каждые 2 дня в 12:00 до 13.08.${nextYear}`;
