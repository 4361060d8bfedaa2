/*
 * Plays the asked journeys in a real browser against a service started here, and exits with 1 if
 * any run failed. A first pass plays each journey untouched; the steps it reports go through
 * `buildTasks`, which turns them into one run per request and trouble for the second pass. Both
 * passes go through `sideBySide`, which limits how many run at once, and `tell`, which counts and
 * prints. The first pass has to be over before the second is sorted and started.
 */
import { globSync, mkdirSync, rmSync } from 'node:fs';
import { parseArgs, styleText } from 'node:util';
import { startService } from '../../service/startService';
import { buildWeb } from '../buildWeb';
import { freeCores } from '../freeCores';
import { launchBrowser } from '../phoneBrowser';
import type { Journey } from './Journey';
import { type Outcome, play, type Run, type Step, writes } from './play';
import { troubles } from './troubles';

const usage = `npm run sweep -- [JOURNEY or FOLDER]… [--only TEXT] [--pages 4] [--writes]
Plays each journey once as it is, then once for each of its requests with each trouble.
--only    plays the runs whose name holds the text
--pages   how many run side by side; by default as many as there are free cores
--writes  leaves out the requests that only read`;

/**
 * The default is turned into a string because `parseArgs` knows only strings and booleans;
 * `sideBySide` makes it a number again.
 */
const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    only: { type: 'string' },
    pages: { type: 'string', default: String(freeCores()) },
    writes: { type: 'boolean', default: false },
    help: { type: 'boolean' },
  },
});
if (values.help) {
  console.log(usage);
  process.exit();
}

const PHOTOS = 'test-results/sweep';
const files = globSync('*/*.ts', { cwd: new URL('./journeys', import.meta.url) });
/**
 * `posts/write.ts` becomes folder `posts` and name `write`; either one can be asked for.
 */
const all = files.map((file) => {
  const [folder = '', name = ''] = file.slice(0, -3).split('/');
  return { folder, name };
});
/**
 * Checked before the build and the browser start, so a mistyped name ends at once.
 */
const unknown = positionals.filter(
  (asked) => !all.some(({ folder, name }) => [folder, name].includes(asked)),
);
if (unknown.length) {
  console.error(`No journey ${unknown.join(', ')}. There are: ${files.join(', ')}`);
  process.exit(1);
}

const service = await startService({ webRoot: await buildWeb() });
const browser = await launchBrowser();
rmSync(PHOTOS, { recursive: true, force: true });
mkdirSync(PHOTOS, { recursive: true });
const began = Date.now();
const figures = new Map<string, { runs: number; failures: number }>();
let failures = 0;

/**
 * Shared by all journeys of the sweep: whichever finishes its first pass earlier claims a common
 * load.
 */
const loads = new Set<string>();

type Task = { journey: string; name: string; run: Run };

try {
  // The name alone is the key, without the folder, so it has to be unique across folders.
  const journeys = new Map<string, Journey>();
  for (const { folder, name } of all) {
    const isAsked =
      positionals.length === 0 || positionals.some((each) => [folder, name].includes(each));
    if (isAsked) journeys.set(name, (await import(`./journeys/${folder}/${name}.ts`)).journey);
  }

  const rest: Task[] = [];
  await sideBySide([...journeys], async ([journey, acts]) => {
    const outcome = await tell({ journey, name: 'as it is', run: { journey: acts } });
    // A journey that fails even untouched gets no further runs, as their failures would say
    // nothing about the trouble.
    if (!outcome.problem) rest.push(...buildTasks(journey, acts, outcome.steps));
  });
  let played = 0;
  rest.sort((a, b) => urgency(a.run) - urgency(b.run));
  await sideBySide(rest, async (task) => {
    await tell(task);
    played += 1;
    if (played % 50 === 0) console.log(`\n… ${played} of ${rest.length}`);
  });
} finally {
  // Reached also when a run throws; the error then ends the sweep before the sums are printed.
  await browser.close();
  await service.close();
}

console.log('');
for (const [journey, { runs, failures }] of figures)
  console.log(`${journey.padEnd(14)} ${String(runs).padStart(4)} runs, ${failures} failed`);
const seconds = Math.round((Date.now() - began) / 1000);
const runs = [...figures.values()].reduce((sum, each) => sum + each.runs, 0);
console.log(
  `${'all'.padEnd(14)} ${String(runs).padStart(4)} runs, ${failures} failed, ${seconds} s`,
);
process.exitCode = failures ? 1 : 0;

/** Runs with failing writes come first, those with failing loads before the press last. */
function urgency({ step }: Run) {
  // A run without a step, such as one with a wrong clock, gets 0 and shares the first place with
  // the writes.
  if (!step?.afterPress) return step ? 2 : 0;
  return writes(step) ? 0 : 1;
}

function buildTasks(journey: string, acts: Journey, steps: Step[]) {
  const tasks: Task[] = [];
  for (const step of steps) {
    if (values.writes && !writes(step)) continue;
    // Of equal loads only the first one is tested.
    if (step.nth > 0 && !(step.afterPress && writes(step))) continue;
    // A load that several journeys have in common is tested once.
    const load = JSON.stringify([step.afterPress, step.method, step.vk ?? step.path]);
    // A write before the press counts as a load too, while writes after it are tested in every
    // journey that makes them.
    const isLoad = !step.afterPress || !writes(step);
    if (isLoad && loads.has(load)) continue;
    if (isLoad) loads.add(load);
    // `nth` counts from 0, so the second equal request, with 1, is shown as `(2)`.
    const nth = step.nth ? ` (${step.nth + 1})` : '';
    const where = `${step.afterPress ? '' : 'before the press, '}${step.method} ${step.vk ?? step.path}${nth}`;
    for (const [trouble, { writesOnly, vkOnly }] of Object.entries(troubles)) {
      if (writesOnly && !(writes(step) && step.afterPress)) continue;
      if (vkOnly && !step.vk) continue;
      tasks.push({ journey, name: `${where}: ${trouble}`, run: { journey: acts, step, trouble } });
    }
    // The trouble `slow` holds the write open while the other act happens, so that key must stay
    // in `troubles`.
    if (!writes(step) || !step.afterPress) continue;
    for (const other of Object.keys(acts.others ?? {})) {
      const run = { journey: acts, step, trouble: 'slow', other };
      tasks.push({ journey, name: `${where}: meanwhile ${other}`, run });
    }
  }
  for (const other of Object.keys(acts.others ?? {}))
    tasks.push({ journey, name: `before the press ${other}`, run: { journey: acts, other } });
  // Ten minutes ahead and ten minutes behind, in milliseconds.
  for (const [name, clockAhead] of Object.entries({ fast: 600_000, slow: -600_000 }))
    tasks.push({ journey, name: `a ${name} clock`, run: { journey: acts, clockAhead } });
  // `--only` is applied here and not to the first pass, which has to play anyway to supply the
  // steps.
  return tasks.filter(({ name }) => !values.only || name.includes(values.only));
}

async function tell({ journey, name, run }: Task): Promise<Outcome> {
  // `write POST /posts: slow` gives `write-POST-posts-slow.png`. Braces are kept, or the trouble
  // `{}` would vanish from the name.
  const photo = `${PHOTOS}/${`${journey} ${name}`.replace(/[^\w{}-]+/g, '-')}.png`;
  const outcome = await play(run, { browser, address: service.url, photo });
  // Nothing is awaited between reading and raising the count, so runs side by side lose none.
  const figure = figures.get(journey) ?? { runs: 0, failures: 0 };
  figures.set(journey, figure);
  figure.runs += 1;
  if (!outcome.problem) return outcome;
  figure.failures += 1;
  failures += 1;
  console.log(`\n${styleText('red', `✗ ${journey} · ${name}`)}`);
  console.log(`  ${onOneLine(outcome.problem)}`);
  if (outcome.said.length)
    console.log(`  The app said: ${outcome.said.map((text) => `"${onOneLine(text)}"`).join(', ')}`);
  // The text is matched as a part of the name, so repeating `…: slow` also plays `…: slow, pressed
  // twice`.
  const only = name === 'as it is' ? '' : ` --only "${name}"`;
  console.log(`  Repeat it: npm run sweep -- ${journey}${only}   Photo: ${photo}`);
  return outcome;
}

function onOneLine(text: string) {
  return text.replace(/\s+/g, ' ').slice(0, 400);
}

async function sideBySide<T>(tasks: T[], act: (task: T) => Promise<unknown>) {
  // A copy, because `shift` empties it and the progress line still needs the length of `rest`.
  const waiting = [...tasks];
  const page = async () => {
    // Each page takes the next task as soon as it is free. A falsy task would end the loop early,
    // so tasks must be objects or arrays.
    for (let task = waiting.shift(); task; task = waiting.shift()) await act(task);
  };
  await Promise.all(Array.from({ length: Number(values.pages) }, page));
}
