import { readdirSync } from 'node:fs';
import type { Browser } from '@playwright/test';
import { signedIn } from '../e2e/signedIn';
import { buildWeb } from '../scripts/buildWeb';
import { openDemoPage } from '../scripts/openDemoPage';
import { launchBrowser } from '../scripts/phoneBrowser';
import { startService } from '../service/startService';
import { testAccount } from '../service/testing/testAccount';
import { plainBenches, type ScreenBench, screenBenches } from './benches';

const SLOWED = 4;
const WARM_UPS = 3;
const RUNS = 7;

// `npm run bench -- start` runs only start.bench.ts.
const [wanted = ''] = process.argv.splice(2, 1);
for (const file of readdirSync('bench')) {
  if (file.replace(/\.m?ts$/, '').endsWith(`${wanted}.bench`)) await import(`./${file}`);
}

for (const { name, run } of plainBenches) {
  const times = [];
  for (const end = Date.now() + 1000; Date.now() < end || times.length < RUNS; ) {
    const start = performance.now();
    await run();
    times.push(performance.now() - start);
  }
  print(name, 'ms', median(times));
}

if (screenBenches.length) {
  console.log(`\nIn the browser, processor slowed ${SLOWED} times:`);
  const browser = await launchBrowser();
  const app = await startService({ webRoot: await buildWeb() });
  const empty = screenBenches.some((each) => each.besideEmptyApp)
    ? await startService({ webRoot: await buildWeb('bench/EmptyApp.stage.tsx') })
    : undefined;
  for (const each of screenBenches) {
    const beside = each.besideEmptyApp && empty ? [empty.url] : [];
    const times = await measure(browser, [app.url, ...beside], each);
    print(each.name, each.unit, ...times);
  }
  await browser.close();
  await Promise.all([app.close(), empty?.close()]);
}

/** Alternates between the addresses, so that other work of the machine slows all of them equally. */
async function measure(browser: Browser, addresses: string[], { run, data, before }: ScreenBench) {
  const pages = await Promise.all(
    addresses.map(async (address) => {
      const account = data && (await testAccount(address, { data }));
      if (account) await before?.(account);
      const page = await openDemoPage(browser, address, account && signedIn(address, account));
      const devtools = await page.context().newCDPSession(page);
      await devtools.send('Emulation.setCPUThrottlingRate', { rate: SLOWED });
      return { page, times: [] as number[] };
    }),
  );
  for (let i = 0; i < WARM_UPS + RUNS; i++) {
    for (const { page, times } of pages) times.push(await run(page));
  }
  await Promise.all(pages.map(({ page }) => page.close()));
  return pages.map(({ times }) => median(times.slice(WARM_UPS)));
}

function median(times: number[]) {
  return times.sort((a, b) => a - b)[Math.floor(times.length / 2)] ?? 0;
}

function print(name: string, unit: string, time = 0, emptyApp?: number) {
  const beside = emptyApp === undefined ? '' : `   (empty app: ${emptyApp.toFixed(0)} ${unit})`;
  console.log(`${name.padEnd(50)} ${time.toFixed(time < 10 ? 3 : 0).padStart(9)} ${unit}${beside}`);
}
