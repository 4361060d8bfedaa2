import { signedIn } from '../e2e/signedIn';
import { buildWeb } from '../scripts/buildWeb';
import { openDemoPage } from '../scripts/openDemoPage';
import { launchBrowser } from '../scripts/phoneBrowser';
import { TOWN } from '../service/demo/communities';
import { connectedAccount } from '../service/demo/connectedAccount';
import { startService } from '../service/startService';
import { testAccount } from '../service/testing/testAccount';
import { unixTime, vkPhoto } from '../service/vk/vkRecords';
import { wallPost } from '../service/vk/wallRecords';
import { garagePosts } from './garagePosts';

// Lives an ordinary day once, thirty short visits, and counts what comes over the line. Each visit starts the app anew, and
// the local service compresses nothing.

const VISITS = 30;
const TABS = ['Гараж', 'Лента', 'Стена'];
/** As in VK's photos; the drawn pictures of the local service have the same small size whatever they measure. */
const BYTES_PER_PIXEL = 0.3;
/** The megabytes of the same day with whole photos in the tiles. */
const BEFORE: Partial<Record<string, number>> = { pictures: 93.5, all: 105.7 };

const service = await startService({ webRoot: await buildWeb() });
const browser = await launchBrowser();
/** Each with pictures of its own. */
const posts = Array.from({ length: 300 }, (_, index) =>
  wallPost({
    id: 300 - index,
    owner_id: -TOWN,
    date: unixTime(index * 20),
    text: `Находка ${index + 1}`,
    attachments: [1, 2].map((photo) => vkPhoto(-TOWN, 'sea', 2 * index + photo)),
  }),
);
const parsers = [{ name: 'Находки', parser_type: 'vk_search', keyword: 'находка' }];
const account = await testAccount(service.url, {
  data: { ...connectedAccount(), vk: { posts }, parsers, garage: garagePosts(200) },
});
const page = await openDemoPage(browser, service.url, signedIn(service.url, account));

const arriving = new Map<string, string>();
const traffic: Record<string, { requests: number; bytes: number }> = {};
const devtools = await page.context().newCDPSession(page);
await devtools.send('Network.enable');
devtools.on('Network.responseReceived', ({ requestId, response }) => {
  arriving.set(requestId, response.url);
});
devtools.on('Network.loadingFinished', ({ requestId, encodedDataLength }) => {
  // Nothing arrives for what the browser has kept.
  if (encodedDataLength === 0) return;
  const { pathname, searchParams } = new URL(arriving.get(requestId) ?? service.url);
  const drawn = /\/drawn\/.*-(\d+x\d+)\.svg/.exec(pathname)?.[1];
  const kind = drawn ? 'pictures' : /^\/api\/v1\/([\w-]+(\/proxy)?)/.exec(pathname)?.[1];
  // The app itself is on the phone.
  if (!kind) return;
  const [width = 0, height = 0] = (searchParams.get('cs') ?? drawn ?? '').split('x').map(Number);
  traffic[kind] ??= { requests: 0, bytes: 0 };
  traffic[kind].requests++;
  traffic[kind].bytes += drawn ? width * height * BYTES_PER_PIXEL : encodedDataLength;
});

for (let visit = 0; visit < VISITS; visit++) {
  await page.goto('/');
  await page.getByRole('tab', { name: TABS[visit % TABS.length] }).tap();
  await page.waitForTimeout(2000);
  await page.mouse.move(180, 500);
  // Each visit brings some posts that the one before hasn't shown.
  for (let screen = 0; screen < 2 + visit / 3; screen++) {
    await page.mouse.wheel(0, 600);
    await page.waitForTimeout(300);
  }
}

const kinds = Object.entries(traffic).sort(([, one], [, other]) => other.bytes - one.bytes);
const sum = (key: 'requests' | 'bytes') => kinds.reduce((total, [, each]) => total + each[key], 0);
const total = { requests: sum('requests'), bytes: sum('bytes') };
console.log(`\nA day of ${VISITS} visits:`);
for (const [kind, { requests, bytes }] of [...kinds, ['all', total] as const]) {
  const before = BEFORE[kind] ? `   (before: ${BEFORE[kind]} MB)` : '';
  console.log(
    `${kind.padEnd(30)} ${String(requests).padStart(5)} requests ${(bytes / 1e6).toFixed(2).padStart(8)} MB${before}`,
  );
}
await browser.close();
await service.close();
