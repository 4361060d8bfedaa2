import { existsSync, mkdirSync, mkdtempSync, renameSync, rmSync } from 'node:fs';
import { dirname, join } from 'node:path';
import type { BrowserContextOptions, LaunchOptions } from '@playwright/test';
import chromium from '@sparticuz/chromium';

export const phone = {
  viewport: { width: 412, height: 915 },
  deviceScaleFactor: 2,
  isMobile: true,
  hasTouch: true,
  locale: 'ru-RU',
  timezoneId: 'Europe/Moscow',
} satisfies BrowserContextOptions;

// The package has a browser only for Linux; on other systems Playwright uses its own.
export async function browserLaunchOptions(): Promise<LaunchOptions> {
  if (process.platform !== 'linux') return {};
  return {
    executablePath: process.env.CHROMIUM ?? (await unpackBrowser()),
    args: ['--font-render-hinting=none'],
  };
}

// Unpacks into a temporary folder and renames it, so that a parallel run never finds half a browser.
async function unpackBrowser() {
  const home = join(process.cwd(), 'node_modules', '.cache', 'chromium');
  const executable = join(home, 'chromium');
  if (existsSync(executable)) return executable;
  mkdirSync(dirname(home), { recursive: true });
  const staging = mkdtempSync(`${home}-`);
  const temporary = process.env.TMPDIR;
  process.env.TMPDIR = staging;
  try {
    await chromium.executablePath();
  } finally {
    if (temporary === undefined) delete process.env.TMPDIR;
    else process.env.TMPDIR = temporary;
  }
  try {
    renameSync(staging, home);
  } catch {
    rmSync(staging, { recursive: true, force: true });
  }
  return executable;
}
