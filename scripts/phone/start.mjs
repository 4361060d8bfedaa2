import { execFileSync } from 'node:child_process';
import { globSync, readFileSync } from 'node:fs';
import { demoSignIn } from '../../service/demo/demoAccount';
import { startService } from '../../service/startService';
import { describeModules } from './countModules.mjs';
import { createStorage } from './modules.mjs';
import { openApp } from './openApp.mjs';

/**
 * Runs the bundle for phones without a phone: signs in, writes a post with a file, starts the app again to count the
 * modules that it needs, and presses many buttons. The bundle gets only what the JavaScript engine of a phone has; the
 * modules beside this file simulate the native side.
 */
const [bundle] = globSync('dist/android/_expo/static/js/android/*.js');
if (!bundle) throw new Error('No bundle. Make it first: npm run bundle:android');

/** What a new capability needs must run when it is first opened, not before the tab strip. */
const MAX_START_MODULES = 630;

const problems = [];
const tellProblem = (problem) => problems.push(problem?.stack ?? String(problem));
process.on('uncaughtException', tellProblem);
process.on('unhandledRejection', tellProblem);

const service = await startService();
const code = readFileSync(bundle, 'utf8');
const phone = { storage: createStorage(), address: service.url, tellProblem };

async function openComposer({ screen }) {
  // Waits for the community, which a new post needs: it is loaded after the posts.
  await screen.waitFor('Город у моря');
  await screen.press('Гараж');
  await screen.press('Создать запись');
}

try {
  const app = openApp(code, phone);
  const { screen } = app;
  await screen.type('Email', demoSignIn.email);
  await screen.type('Пароль', demoSignIn.password);
  await screen.press('Войти');

  // After a sheet a screen reader is back at the button that has opened it.
  await screen.press('Закреп');
  await screen.press('Переменные');
  await screen.waitFor('Аудитория');
  app.pressBack();
  await screen.waitForReader('Переменные');
  app.pressBack();

  // A picture that loses its aspect ratio on phones is reported by the screen.
  await screen.press('Стена');
  await screen.waitFor('Фото 1 из 1, «Закат сегодня обещают не хуже…»');

  await openComposer(app);
  await screen.press('Док');
  await screen.waitFor('Отчёт.pdf');
  await screen.type('Текст поста', 'Завтра ярмарка');
  await app.remount();
  await openComposer(app);
  await screen.waitFor('Отчёт.pdf');
  await screen.waitFor('Текст поста', 'Завтра ярмарка');

  const isStarted = ({ find }) => Boolean(find('Гараж'));
  const later = openApp(code, { ...phone, isStarted });
  await later.screen.waitFor('Гараж');
  const ran = later.getStartModules();
  console.log(describeModules(ran, bundle, code));
  if (ran.length > MAX_START_MODULES) {
    tellProblem(`More than ${MAX_START_MODULES} modules run before the tab strip: a slower start`);
  }

  await screen.pressAround(400);
  app.worklets.forEach(checkCalls);
} catch (error) {
  tellProblem(error);
}
if (problems.length > 0) {
  console.error([...new Set(problems)].slice(0, 10).join('\n\n'));
  process.exit(1);
}

// The compiler of Hermes rejects syntax and regular expressions that the phone's engine doesn't know.
const compiler = process.platform === 'darwin' ? 'osx-bin' : 'linux64-bin';
if (compiler === 'linux64-bin' && process.arch !== 'x64') {
  console.log(
    'Not checked here: whether Hermes, whose compiler needs an x64 processor, takes the bundle.',
  );
} else {
  const output = ['-emit-binary', '-out', `${bundle}.hbc`];
  execFileSync(`node_modules/hermes-compiler/hermesc/${compiler}/hermesc`, [
    '-O0',
    '-w',
    ...output,
    bundle,
  ]);
}
process.exit();

/** Calling an ordinary function from the display's thread would end the app. */
function checkCalls({ __closure: values = [], __initData: { code } }) {
  // Worklets of the libraries check the thread before such a call.
  if (/^\(function \w*(reactNative|Gorhom)\w*_/.test(code)) return;
  const names = code.match(/let\[(.*?)\]=this\.__closure/)?.[1].split(',') ?? [];
  const calls = new Set(code.match(/(?<![\w$.])[\w$]+(?=\()/g));
  names.forEach((name, index) => {
    const value = values[index];
    if (calls.has(name) && typeof value === 'function' && !value.__workletHash)
      tellProblem(`${name}() is no worklet, but one calls it: ${code.slice(0, 300)}`);
  });
}
