import { existsSync, mkdirSync, mkdtempSync, renameSync, rmSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { type BrowserContextOptions, chromium, type LaunchOptions } from '@playwright/test';
import packaged from '@sparticuz/chromium';

export const phone = {
  viewport: { width: 412, height: 915 },
  deviceScaleFactor: 2,
  isMobile: true,
  hasTouch: true,
  locale: 'ru-RU',
  timezoneId: 'Europe/Moscow',
} satisfies BrowserContextOptions;

// A day that a test or the demo data names is one of the phone's.
process.env.TZ = phone.timezoneId;

/** Starts the browser, or says in one line what it lacks and ends the process. */
export async function launchBrowser() {
  try {
    return await chromium.launch(await browserLaunchOptions());
  } catch (error) {
    const [problem] = String(error).split('\n');
    const library = String(error).match(/loading shared libraries: ([^:]+)/)?.[1];
    if (library) {
      console.error(`The browser needs ${library}. On Debian: sudo apt install libnss3 libexpat1`);
    } else if (String(error).includes('missing dependencies')) {
      console.error(
        'The browser needs libraries of the system. To install them: npx playwright install-deps chromium',
      );
    } else if (problem?.includes("Executable doesn't exist")) {
      console.error(
        'There is no browser for this. To install one: npx playwright install chromium',
      );
    } else console.error(`The browser doesn't start. ${problem}`);
    process.exit(1);
  }
}

// The package has a browser only for Linux on x64; elsewhere Playwright uses its own.
export async function browserLaunchOptions(): Promise<LaunchOptions> {
  if (process.platform !== 'linux' || process.arch !== 'x64') return {};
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
    await packaged.executablePath();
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
