import type { Page } from '@playwright/test';

type PlainBench = { name: string; run: () => unknown };
export type ScreenBench = {
  name: string;
  /** Does it once on a page that is signed in, and returns the milliseconds it took. */
  run: (page: Page) => Promise<number>;
  /** Measured in an empty app of the same providers too. */
  besideEmptyApp: boolean;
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
  { besideEmptyApp = false } = {},
) {
  screenBenches.push({ name, run, besideEmptyApp });
}
