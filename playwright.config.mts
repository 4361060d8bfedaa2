import { defineConfig } from '@playwright/test';
import { freeCores } from './scripts/freeCores';
import { browserLaunchOptions, phone } from './scripts/phoneBrowser';

export default defineConfig({
  testDir: 'e2e',
  globalSetup: './e2e/globalSetup.ts',
  outputDir: 'test-results',
  fullyParallel: true,
  workers: freeCores(),
  // Only a failure takes so long: a small machine may need it for what is done here in a moment.
  timeout: 60_000,
  expect: { timeout: 15_000 },
  globalTimeout: 24 * 60_000,
  reporter: [['list']],
  use: {
    baseURL: process.env.E2E_ADDRESS,
    ...phone,
    actionTimeout: 15_000,
    launchOptions: await browserLaunchOptions(),
    screenshot: 'only-on-failure',
    trace: 'off',
  },
});
