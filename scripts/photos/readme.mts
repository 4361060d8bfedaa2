import { mkdirSync, writeFileSync } from 'node:fs';
import { signedIn } from '../../e2e/signedIn';
import { demoData } from '../../service/demo/demoAccount';
import { startService } from '../../service/startService';
import { testAccount } from '../../service/testing/testAccount';
import { buildWeb } from '../buildWeb';
import { openDemoPage } from '../openDemoPage';
import { launchBrowser } from '../phoneBrowser';
import { open, pause, type Screen, take } from './Screen';

/** Takes the pictures of the app that README.md shows, in light and dark. */
const screens: Screen['steps'][] = [
  [pause],
  ['Гараж', open('С таймером'), pause],
  ['Гараж', open('С таймером'), 'Открыть запись', pause],
  ['Стена', pause],
  ['Ещё', 'Статистика', pause],
];

const service = await startService({ webRoot: await buildWeb() });
const browser = await launchBrowser();
mkdirSync('docs', { recursive: true });
for (const colorScheme of ['light', 'dark'] as const) {
  const images: string[] = [];
  for (const steps of screens) {
    const viewport = { width: 360, height: 740 };
    const account = await testAccount(service.url, { data: demoData() });
    const page = await openDemoPage(browser, service.url, {
      ...signedIn(service.url, account),
      ...{ colorScheme, viewport },
    });
    await page.goto('/', { waitUntil: 'networkidle' });
    for (const step of steps) await take(page, step);
    images.push((await page.screenshot()).toString('base64'));
    await page.context().close();
  }
  const row = await browser.newPage({
    viewport: { width: 1900, height: 800 },
    deviceScaleFactor: 1,
  });
  await row.setContent(`<style>
    body { margin: 0; width: 1880px; display: flex; gap: 20px }
    img { width: 360px; border-radius: 24px; outline: 1px solid #8884; outline-offset: -1px }
  </style>${images.map((image) => `<img src="data:image/png;base64,${image}">`).join('')}`);
  const picture = await row.locator('body').screenshot({ omitBackground: true });
  writeFileSync(`docs/app-${colorScheme}.png`, picture);
}
await browser.close();
await service.close();
