import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { parseArgs } from 'node:util';
import type { Page } from '@playwright/test';
import { startService } from '../../service/startService';
import { buildWeb } from '../buildWeb';
import { openDemoPage } from '../openDemoPage';
import { launchBrowser } from '../phoneBrowser';

const usage = `npm run shot -- [Some.stage.tsx] [--press TEXT]… [--out FOLDER] [--name NAME] [--full] [--signed-out]
Photographs the app, or the component that the given file exports as App, in light and dark.
--press touches what carries that text or label, in the order given.`;

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    press: { type: 'string', multiple: true, default: [] },
    out: { type: 'string', default: 'test-results/photos' },
    name: { type: 'string', default: 'shot' },
    full: { type: 'boolean', default: false },
    'signed-out': { type: 'boolean', default: false },
    help: { type: 'boolean' },
  },
});

if (values.help) {
  console.log(usage);
  process.exit();
}

const service = await startService({ webRoot: await buildWeb(positionals[0]) });
const browser = await launchBrowser();
try {
  mkdirSync(values.out, { recursive: true });
  for (const colorScheme of ['light', 'dark'] as const) {
    const page = await openDemoPage(browser, service.url, {
      colorScheme,
      ...(values['signed-out'] && { storageState: undefined }),
    });
    page.on('pageerror', (error) => console.log(`${colorScheme}: ${error.stack}`));
    page.on('console', (message) => {
      if (message.type() === 'error') console.log(`${colorScheme}: ${message.text()}`);
    });
    await page.goto('/', { waitUntil: 'networkidle' });
    for (const text of values.press) {
      await page
        .getByText(text)
        .or(page.getByLabel(text))
        .filter({ visible: true })
        .first()
        .tap({ timeout: 5_000 });
    }
    await page.waitForTimeout(500);
    if (values.full) await stretch(page);
    const path = join(values.out, `${values.name}-${colorScheme}.png`);
    await page.screenshot({ path });
    console.log(path);
  }
} finally {
  await browser.close();
  await service.close();
}

/** Enlarges the window to the height of the scrolled content, since the page itself doesn't scroll. */
async function stretch(page: Page) {
  const height = await page.evaluate(() =>
    Math.max(...Array.from(document.querySelectorAll('*'), ({ scrollHeight }) => scrollHeight)),
  );
  await page.setViewportSize({ width: page.viewportSize()?.width ?? 412, height });
  await page.waitForTimeout(500);
}
