import { type ChildProcess, spawn } from 'node:child_process';
import { availableParallelism } from 'node:os';

type Step = {
  name: string;
  script: string;
  args?: string[];
  after?: string;
  /** Repeats what has failed, because a test that waits can fail on a busy machine. */
  secondTry?: string[];
};
type Result = { passed: number; failed: number };

// Browser tests often wait, so the other steps can run beside them.
const pages = Math.max(2, Math.round(availableParallelism() * 0.75));
const steps: Step[] = [
  { name: 'browser bundle', script: 'bundle:web' },
  {
    name: 'browser tests',
    script: 'e2e',
    args: [`--workers=${pages}`, '--retries=1'],
    after: 'browser bundle',
  },
  {
    name: 'unit tests',
    script: 'unit',
    args: ['--maxWorkers=50%'],
    secondTry: ['--onlyFailures', '--maxWorkers=1'],
  },
  { name: 'phone bundle', script: 'bundle:android' },
  { name: 'phone start', script: 'phone', after: 'phone bundle' },
  { name: 'types', script: 'typecheck' },
  { name: 'format and lint', script: 'lint' },
  { name: 'native project', script: 'native' },
];
const STEP_LIMIT = 25 * 60_000;

const running = new Set<ChildProcess>();
for (const signal of ['SIGINT', 'SIGTERM'] as const) {
  process.once(signal, () => {
    for (const child of running) end(child);
    process.exit(1);
  });
}

const results = new Map<string, Promise<Result>>();
for (const step of steps) {
  const earlier = step.after ? results.get(step.after) : undefined;
  results.set(
    step.name,
    Promise.resolve(earlier).then((result) => run(step, result)),
  );
}
const all = await Promise.all(results.values());
const sum = (key: keyof Result) => all.reduce((total, result) => total + result[key], 0);
console.log(`\n${sum('passed')} passed, ${sum('failed')} failed`);
process.exitCode = sum('failed') ? 1 : 0;

async function run(step: Step, earlier?: Result): Promise<Result> {
  const { name, script, args = [], secondTry } = step;
  if (earlier?.failed) {
    console.log(`– ${name}: left out`);
    return { passed: 0, failed: 0 };
  }
  const start = Date.now();
  const first = await runScript(script, args);
  // Tests that a run cut short hasn't reached are no failures: a second try would pass without them.
  const isWhole = /^Tests: /m.test(first.output);
  const isRepeated = secondTry && isWhole && !first.isGood;
  const last = isRepeated ? await runScript(script, secondTry) : first;

  const seconds = `${((Date.now() - start) / 1000).toFixed(0)} s`;
  const counted = countTests(last.output);
  if (last.isGood) {
    if (last !== first) {
      const { passed, failed } = countTests(first.output);
      counted.passed = passed + failed;
    }
    console.log(`✓ ${name}${counted.passed ? `: ${counted.passed}` : ''} (${seconds})`);
    const unchecked = last.output.match(/^Not checked here: .*/m)?.[0];
    if (unchecked) console.log(`  ${unchecked}`);
    const shaky = last === first ? getShaky(last.output) : getFailures(first.output);
    if (shaky) console.log(`  Passed at the second try only:\n${shaky}`);
    return counted;
  }
  console.log(`\n✗ ${name} (${seconds})\n${last.output.trimEnd()}\n`);
  console.log(`✗ ${name} failed. To repeat it alone: npm run ${script}\n`);
  return { ...counted, failed: counted.failed || 1 };
}

async function runScript(script: string, args: string[]) {
  let output = '';
  // A process group of its own, so that its child processes end with it.
  const child = spawn('npm', ['run', '--silent', script, '--', ...args], {
    detached: true,
    // Colours would hide the figures that are read from the output.
    env: { ...process.env, FORCE_COLOR: '0' },
  });
  running.add(child);
  child.stdout.on('data', (data) => (output += data));
  child.stderr.on('data', (data) => (output += data));
  const limit = setTimeout(() => {
    output += `\nEnded after ${STEP_LIMIT / 60_000} minutes.`;
    end(child);
  }, STEP_LIMIT);
  const code = await new Promise<number | null>((done) => child.once('close', done));
  clearTimeout(limit);
  running.delete(child);
  return { output, isGood: code === 0 };
}

/** The names that Playwright lists at the end of a run. */
function getShaky(output: string) {
  return output.match(/^ {2}\d+ flaky\n( {4}.*\n)+/m)?.[0];
}

/** The names of the tests that Jest has called failed. */
function getFailures(output: string) {
  const names = output.match(/^ {2}● (?!Console).*$/gm) ?? [];
  return [...new Set(names)].join('\n');
}

function end(child: ChildProcess) {
  try {
    if (child.pid) process.kill(-child.pid, 'SIGTERM');
  } catch {
    // The process has ended already.
  }
}

/** Parses the last lines of Jest ("Tests: 1 failed, 7 passed, 8 total") and Playwright ("7 passed (9s)"). */
function countTests(output: string): Result {
  const closing = output
    .split('\n')
    .filter((line) => /^(Tests: | {2}\d+ (passed|failed)\b)/.test(line))
    .join('\n');
  const count = (word: string) => Number(closing.match(new RegExp(`(\\d+) ${word}`))?.[1] ?? 0);
  return { passed: count('passed'), failed: count('failed') };
}
