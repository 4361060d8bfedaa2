import { globSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { parseArgs } from 'node:util';
import { signedIn } from '../../../e2e/signedIn';
import { startService } from '../../../service/startService';
import { testAccount } from '../../../service/testing/testAccount';
import { buildWeb } from '../../buildWeb';
import { signInToDemo } from '../../openDemoPage';
import { launchBrowser } from '../../phoneBrowser';
import { getBars, openScreen } from '../../photos/openScreen';
import { enlargePlaceholders } from '../../photos/pageScripts';
import { take } from '../../photos/Screen';
import { screens } from '../../photos/screens.ts';
import { createStorage } from '../modules.mjs';
import { openApp } from '../openApp.mjs';
import { compareWords, listWords } from './compareWords.mjs';
import { drawPage } from './drawPage.mjs';
import { createPhonePage } from './phonePage.mjs';

const usage = `npm run bundle:android && npm run phone:photos -- [NAME]… [--letters 1.3] [--small] [--out FOLDER]
Draws the screens of scripts/photos/screens (all, or those whose names begin so) as phones lay them out, beside what the
browser shows, and tells which words and controls stand elsewhere or have another size.`;

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    letters: { type: 'string', default: '1' },
    small: { type: 'boolean' },
    out: { type: 'string', default: 'test-results/phone' },
    help: { type: 'boolean' },
  },
});
if (values.help) {
  console.log(usage);
  process.exit();
}

const [bundle] = globSync('dist/android/_expo/static/js/android/*.js');
if (!bundle) throw new Error('No bundle. Make it first: npm run bundle:android');
const code = readFileSync(bundle, 'utf8');
const size = values.small ? { width: 320, height: 568 } : { width: 360, height: 800 };
const look = { ...size, letters: Number(values.letters), colorScheme: 'light' };

const problems = new Set();
const tellProblem = (problem) => problems.add(String(problem?.stack ?? problem));
process.on('uncaughtException', tellProblem);
process.on('unhandledRejection', tellProblem);

mkdirSync(values.out, { recursive: true });
const browser = await launchBrowser();
// Each side has a service of its own, so that neither sees what the other one changes.
const webService = await startService({ webRoot: await buildWeb() });
const phoneService = await startService();

const queue = screens.filter(
  ({ name, stage }) =>
    !stage && (positionals.length === 0 || positionals.some((start) => name.startsWith(start))),
);
const work = async () => {
  for (let screen = queue.shift(); screen; screen = queue.shift()) await compare(screen);
};
await Promise.all([work(), work(), work()]);
if (problems.size > 0) console.error([...problems].join('\n\n'));
process.exit(problems.size > 0 ? 1 : 0);

async function compare(screen) {
  try {
    const [phone, web] = await Promise.all([showOnPhone(screen), showInBrowser(screen)]);
    const images = [phone, web].map(
      ({ image }) => `<img src="data:image/png;base64,${image.toString('base64')}">`,
    );
    const page = await browser.newPage({
      viewport: { width: 2 * look.width + 28, height: look.height + 16 },
    });
    await page.setContent(`<body style="background:green">${images.join(' ')}`);
    writeFileSync(`${values.out}/${screen.name}.png`, await page.screenshot({ fullPage: true }));
    await page.close();
    console.log([screen.name, ...compareWords(phone.words, web.words)].join('\n   '));
  } catch (error) {
    console.log(`${screen.name}\n   Not compared: ${error.message.split('\n')[0]}`);
  }
}

async function showOnPhone(screen) {
  const { url } = phoneService;
  const { data, signedOut, landscape, steps } = screen;
  const { width, height, letters } = look;
  const viewport = landscape ? { width: height, height: width } : { width, height };
  const storage = createStorage();
  if (!signedOut) {
    const account = await (data ? testAccount(url, { data }) : signInToDemo(url));
    const [{ localStorage }] = signedIn(url, account).storageState.origins;
    storage.secure.set('auth_session_v2', localStorage[0].value);
  }
  const display = { ...viewport, letters, bars: getBars(screen) };
  const app = openApp(code, { storage, address: url, tellProblem, display });
  const phonePage = createPhonePage(app.screen, viewport.width);
  await phonePage.waitForTimeout(2500);
  for (const step of steps) {
    await take(phonePage, step);
    await phonePage.waitForTimeout(700);
  }
  const page = await browser.newPage({ viewport });
  await page.setContent(drawPage(app.screen));
  app.close();
  return photograph(page);
}

async function showInBrowser(screen) {
  const page = await openScreen(browser, webService.url, screen, look);
  for (const step of screen.steps) await take(page, step);
  await page.waitForTimeout(700);
  await page.evaluate(enlargePlaceholders, look.letters);
  return photograph(page);
}

async function photograph(page) {
  await page.evaluate('globalThis.__name = (wrapped) => wrapped; document.fonts.ready');
  const words = await page.evaluate(listWords);
  const image = await page.screenshot({ scale: 'css' });
  await page.context().close();
  return { words, image };
}
