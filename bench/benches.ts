import type { Page } from '@playwright/test';
import type { TestAccount } from '../service/testing/testAccount';
import type { AccountData } from '../service/world';

type PlainBench = { name: string; run: () => unknown };
export type ScreenBench = {
  name: string;
  /** Runs once on a signed-in page, and returns how long it took in milliseconds, or a value in another `unit`. */
  run: (page: Page) => Promise<number>;
  /** Measures an empty app with the same providers too. */
  besideEmptyApp: boolean;
  /** The data of the account; by default the demo account's. */
  data?: AccountData;
  /** What has happened to that account before. */
  before?: (account: TestAccount) => Promise<unknown>;
  unit: string;
};

export const plainBenches: PlainBench[] = [];
export const screenBenches: ScreenBench[] = [];

/** A plain function: `bench('sort 2000 posts', () => sortPosts(posts))`. */
export function bench(name: string, run: () => unknown) {
  plainBenches.push({ name, run });
}

/** A benchmark in the browser, with the processor slowed down four times. */
export function screenBench(
  name: string,
  run: ScreenBench['run'],
  {
    besideEmptyApp = false,
    unit = 'ms',
    data,
    before,
  }: Partial<Omit<ScreenBench, 'name' | 'run'>> = {},
) {
  screenBenches.push({ name, run, besideEmptyApp, unit, data, before });
}
