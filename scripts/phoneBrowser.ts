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

// The package brings a browser for Linux only; elsewhere Playwright uses the one it installed itself.
export async function browserLaunchOptions(): Promise<LaunchOptions> {
  if (process.platform !== 'linux') return {};
  return {
    executablePath: process.env.CHROMIUM ?? (await unpackBrowser()),
    args: ['--font-render-hinting=none'],
  };
}

// Unpacked beside its place and moved there whole, so that runs that start together never see half a browser.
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
