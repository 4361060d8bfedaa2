import type { Page } from '@playwright/test';

export type Screen = {
  name: string;
  /** Texts or labels to press one after another, or what else to do. */
  steps: (string | RegExp | ((page: Page) => Promise<unknown>))[];
  signedOut?: boolean;
  /** On its side. */
  landscape?: boolean;
};

const type = (label: string, text: string) => (page: Page) => page.getByLabel(label).fill(text);

export const screens: Screen[] = [
  { name: 'signin', steps: [], signedOut: true },
  { name: 'start', steps: [] },
  { name: 'garage', steps: ['Гараж'] },
];
