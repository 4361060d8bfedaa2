import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { parseArgs } from 'node:util';
import { startService } from '../../service/startService';
import { buildWeb } from '../buildWeb';
import { launchBrowser } from '../phoneBrowser';
import { getBars, type Look, openScreen } from './openScreen';
import { enlargePlaceholders, findVisualFaults } from './pageScripts';
import { type Screen, take } from './Screen';
import { screens } from './screens';

const usage = `npm run photos -- [NAME]… [--out FOLDER]
Photographs the screens of scripts/photos/screens (all, or those whose names begin so) in light and dark, on a common
and a narrow phone and with larger letters, puts each screen on one sheet, and tells of texts that are hard to read,
cut off or drawn in a foreign face.`;

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    out: { type: 'string', default: 'test-results/photos' },
    help: { type: 'boolean' },
  },
});
if (values.help) {
  console.log(usage);
  process.exit();
}

const looks = (['light', 'dark'] as const).flatMap((colorScheme): Look[] => [
  { colorScheme, width: 360, height: 800, letters: 1 },
  { colorScheme, width: 360, height: 800, letters: 1.3 },
  { colorScheme, width: 360, height: 800, letters: 1.6 },
  { colorScheme, width: 320, height: 568, letters: 1 },
  { colorScheme, width: 320, height: 568, letters: 1.6 },
]);

const wanted = screens.filter(
  ({ name }) => positionals.length === 0 || positionals.some((start) => name.startsWith(start)),
);
mkdirSync(values.out, { recursive: true });
const browser = await launchBrowser();
const services = new Map<string | undefined, Awaited<ReturnType<typeof startService>>>();
for (const stage of new Set(wanted.map((screen) => screen.stage))) {
  services.set(stage, await startService({ webRoot: await buildWeb(stage) }));
}
try {
  const queue = [...wanted];
  const work = async () => {
    for (let screen = queue.shift(); screen; screen = queue.shift()) await photograph(screen);
  };
  await Promise.all([work(), work()]);
} finally {
  await browser.close();
  for (const service of services.values()) await service.close();
}

async function photograph(screen: Screen) {
  const photos: { look: Look; image: Buffer }[] = [];
  // A fault is reported once, also when it appears with larger fonts too.
  const faults = new Map<string, number>();
  for (const look of looks) {
    const address = services.get(screen.stage)?.url ?? '';
    const page = await openScreen(browser, address, screen, look);
    try {
      for (const step of screen.steps) await take(page, step);
      await page.waitForTimeout(700);
    } catch (error) {
      console.log(`${screen.name} ${describeLook(look)}: ${String(error).split('\n')[0]}`);
    }
    await page.evaluate(enlargePlaceholders, look.letters);
    photos.push({ look, image: await page.screenshot() });
    for (const fault of await page.evaluate(findVisualFaults, getBars(screen))) {
      if (!faults.has(fault)) faults.set(fault, look.letters);
    }
    await page.context().close();
  }
  writeFileSync(join(values.out, `${screen.name}.png`), await drawSheet(photos));
  const told = [...faults].map(
    ([fault, letters]) => `${fault}${letters > 1 ? ` x${letters}` : ''}`,
  );
  console.log([screen.name, ...told].join('\n   '));
}

async function drawSheet(photos: { look: Look; image: Buffer }[]): Promise<Buffer> {
  const figures = photos.map(
    ({ look, image }) =>
      `<figure><img src="data:image/png;base64,${image.toString('base64')}"><figcaption>${describeLook(look)}</figcaption></figure>`,
  );
  const page = await browser.newPage({ viewport: { width: 1900, height: 900 } });
  await page.setContent(`<style>
    body { margin: 12px; display: grid; grid-template-columns: repeat(5, auto); gap: 12px; background: #777 }
    figure { margin: 0 } img { width: 100%; display: block } figcaption { font: 13px sans-serif; color: white }
  </style>${figures.join('')}`);
  const sheet = await page.screenshot({ fullPage: true });
  await page.close();
  return sheet;
}

function describeLook({ colorScheme, width, letters }: Look) {
  return `${colorScheme} ${width} x${letters}`;
}
