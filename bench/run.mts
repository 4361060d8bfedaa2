import { readdirSync } from 'node:fs';
import { type Browser, chromium } from '@playwright/test';
import { signedIn } from '../e2e/signedIn';
import { buildWeb } from '../scripts/buildWeb';
import { demoPage } from '../scripts/demoPage';
import { browserLaunchOptions } from '../scripts/phoneBrowser';
import { startService } from '../service/startService';
import { testAccount } from '../service/testing/testAccount';
import { plainBenches, type ScreenBench, screenBenches } from './benches';

const SLOWED = 4;
const WARM_UPS = 3;
const RUNS = 7;

// `npm run bench -- start` runs start.bench.ts only.
const [wanted = ''] = process.argv.splice(2, 1);
for (const file of readdirSync('bench')) {
  if (file.endsWith(`${wanted}.bench.ts`)) await import(`./${file}`);
}

for (const { name, run } of plainBenches) {
  const times = [];
  for (const end = Date.now() + 1000; Date.now() < end || times.length < RUNS; ) {
    const start = performance.now();
    await run();
    times.push(performance.now() - start);
  }
  print(name, median(times));
}

if (screenBenches.length) {
  console.log(`\nIn the browser, processor slowed ${SLOWED} times:`);
  const browser = await chromium.launch(await browserLaunchOptions());
  const app = await startService({ webRoot: await buildWeb() });
  const empty = screenBenches.some((each) => each.besideEmptyApp)
    ? await startService({ webRoot: await buildWeb('bench/EmptyApp.stage.tsx') })
    : undefined;
  for (const each of screenBenches) {
    const time = await measure(browser, app.url, each);
    const beside = each.besideEmptyApp && empty && (await measure(browser, empty.url, each));
    print(each.name, time, each.unit, beside || undefined);
  }
  await browser.close();
  await Promise.all([app.close(), empty?.close()]);
}

async function measure(browser: Browser, address: string, { run, data }: ScreenBench) {
  const account = data && (await testAccount(address, { data }));
  const page = await demoPage(browser, address, account && signedIn(address, account));
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: SLOWED });
  const times = [];
  for (let i = 0; i < WARM_UPS + RUNS; i++) times.push(await run(page));
  await page.close();
  return median(times.slice(WARM_UPS));
}

function median(times: number[]) {
  return times.sort((a, b) => a - b)[Math.floor(times.length / 2)] ?? 0;
}

function print(name: string, time: number, unit = 'ms', emptyApp?: number) {
  const beside = emptyApp === undefined ? '' : `   (empty app: ${emptyApp.toFixed(0)} ${unit})`;
  console.log(`${name.padEnd(50)} ${time.toFixed(time < 10 ? 3 : 0).padStart(9)} ${unit}${beside}`);
}
