import { type Browser, chromium } from '@playwright/test';
import { signedIn } from '../e2e/signedIn';
import { buildWeb } from '../scripts/buildWeb';
import { browserLaunchOptions, phone } from '../scripts/phoneBrowser';
import { startService } from '../service/startService';
import { testAccount } from '../service/testAccount';

const RUNS = 9;
const SLOWDOWN = 4;

const browser = await chromium.launch(await browserLaunchOptions());
try {
  const rows = {
    'empty app': await measure(browser, await buildWeb('bench/Empty.stage.tsx')),
    Razude: await measure(browser, await buildWeb()),
  };
  console.log(`Start to a usable tab strip, processor slowed ${SLOWDOWN} times, ${RUNS} runs (ms)`);
  console.table(rows);
} finally {
  await browser.close();
}

async function measure(browser: Browser, webRoot: string) {
  const service = await startService({ webRoot });
  const account = await testAccount(service.url);
  const context = await browser.newContext({ ...phone, ...signedIn(service.url, account) });
  const times: number[] = [];
  // The first run fills the browser's cache, as a phone has the app's code at hand.
  for (let run = 0; run <= RUNS; run++) {
    const page = await context.newPage();
    const session = await context.newCDPSession(page);
    await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN });
    await page.goto(service.url);
    const usableAt = await page.waitForFunction(
      () => document.querySelector('[role=tab]') && performance.now(),
    );
    if (run > 0) times.push((await usableAt.jsonValue()) ?? Number.NaN);
    await page.close();
  }
  await context.close();
  await service.close();
  times.sort((a, b) => a - b);
  const at = (share: number) => Math.round(times[Math.floor((times.length - 1) * share)] ?? 0);
  return { fastest: at(0), median: at(0.5), slowest: at(1) };
}
