import type { Page } from '@playwright/test';
import type { AccountData } from '../service/world';

type PlainBench = { name: string; run: () => unknown };
export type ScreenBench = {
  name: string;
  /** Does it once on a page that is signed in, and returns the milliseconds it took, or another `unit`. */
  run: (page: Page) => Promise<number>;
  /** Measured in an empty app of the same providers too. */
  besideEmptyApp: boolean;
  /** What the account holds; the demo account's data unless given. */
  data?: AccountData;
  unit: string;
};

export const plainBenches: PlainBench[] = [];
export const screenBenches: ScreenBench[] = [];

/** A plain function: `bench('sort 2000 posts', () => sortPosts(posts))`. */
export function bench(name: string, run: () => unknown) {
  plainBenches.push({ name, run });
}

/** Something on the screen, with the processor slowed four times. */
export function screenBench(
  name: string,
  run: ScreenBench['run'],
  { besideEmptyApp = false, unit = 'ms', data }: Partial<Omit<ScreenBench, 'name' | 'run'>> = {},
) {
  screenBenches.push({ name, run, besideEmptyApp, unit, data });
}
