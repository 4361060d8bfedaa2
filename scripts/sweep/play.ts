import { setTimeout as sleep } from 'node:timers/promises';
import type { Browser } from '@playwright/test';
import { signedIn } from '../../e2e/signedIn';
import { connectedAccount } from '../../service/demo/connectedAccount';
import type { LoggedRequest } from '../../service/testing/faults';
import { testAccount } from '../../service/testing/testAccount';
import { phone } from '../phoneBrowser';
import type { Journey } from './Journey';
import { type Trouble, troubles } from './troubles';
import { Gone, User } from './User';

/** A request of a journey, the nth of its kind on the way to the press or after it. */
export type Step = { method: string; path: string; vk?: string; nth: number; afterPress: boolean };

/** One journey with one thing going wrong; without `step` and `other` nothing does. */
export type Run = {
  journey: Journey;
  step?: Step;
  trouble?: string;
  /** Who else acts: while the thing is on screen, or while the request is on its way. */
  other?: string;
};

export type Place = { browser: Browser; address: string; photo?: string };

export type Outcome = { problem?: string; said: string[]; steps: Step[] };

export async function play(run: Run, { browser, address, photo }: Place): Promise<Outcome> {
  const { journey, step } = run;
  const trouble: Trouble = (run.trouble && troubles[run.trouble]) || {};
  const account = await testAccount(address, { data: (journey.data ?? connectedAccount)() });
  const context = await browser.newContext({
    ...phone,
    baseURL: address,
    ...signedIn(address, account, !journey.startsSignedOut),
  });
  const user = new User(context, account, !journey.startsSignedOut && !journey.endsAccount);
  const setFaults = async (afterPress: boolean) => {
    if (!step || step.afterPress !== afterPress) return;
    const { method, path, vk, nth } = step;
    await account.fault({ method, path, vk, skip: nth, ...trouble.fault });
    if (trouble.refresh) await account.fault({ path: '/auth/refresh', ...trouble.refresh });
  };
  let opened = 0;
  let steps: Step[] = [];
  let problem: string | undefined;
  try {
    await journey.before?.(account);
    await setFaults(false);
    await user.start();
    await journey.open(user).catch(async (error) => {
      if (!(error instanceof Gone)) throw error;
      user.isBack = true;
      await user.start();
      await journey.open(user);
    });
    opened = (await account.log()).length;
    await setFaults(true);
    if (run.other && !step) await journey.others?.[run.other]?.(user);
    user.forget();
    await journey.press(user).catch(ignoreGone);
    if (run.other && step) await journey.others?.[run.other]?.(user);
    if (trouble.pressedTwice) await user.patiently(500, () => journey.press(user)).catch(() => {});
    if (trouble.killedAfter !== undefined) await sleep(trouble.killedAfter);
    if (trouble.killedAfter === undefined || (await pressesAgain(journey, user)))
      await goOn(journey, user);
    await holds(journey, user);
    steps = stepsOf(await account.log(), opened);
    await user.start();
    await user.findsTheApp(journey.endsAccount ? 'Войти' : undefined);
    await holds(journey, user);
    if (user.faults.length) throw new Error([...new Set(user.faults)].join('; '));
  } catch (error) {
    problem = reasonOf(error);
    if (photo) await user.page.screenshot({ path: photo }).catch(() => {});
  }
  await context.close();
  return { problem, said: user.said, steps };
}

function ignoreGone(error: unknown) {
  if (!(error instanceof Gone)) throw error;
}

/** The way to the press once more, after a restart. What is gone from there must have arrived. */
async function pressesAgain(journey: Journey, user: User) {
  user.forget();
  user.isBack = true;
  await user.start();
  try {
    await user.patiently(6000, () => journey.open(user));
    await user.patiently(3000, () => journey.press(user));
    return true;
  } catch (error) {
    if (!(error instanceof Gone)) throw error;
    await holds(journey, user, error.message);
    return false;
  }
}

/** Watches what comes of the press, and repeats it while the app offers that. */
async function goOn(journey: Journey, user: User) {
  const end = Date.now() + 90_000;
  for (let presses = 0; presses < 4 && Date.now() < end; ) {
    if (await journey.done(user)) {
      // What shows at once can still be taken back.
      if (user.isQuiet(600)) return;
      await sleep(100);
      continue;
    }
    await doubts(journey, user);
    if (await user.follow()) continue;
    await sleep(100);
    // Who reads that the app is finding out waits for it.
    if (!user.isQuiet(2000) || (await user.sees(/узнаём/))) continue;
    presses += 1;
    try {
      await user.patiently(2500, () => journey.press(user));
    } catch (error) {
      if (!(error instanceof Gone)) throw error;
      if (!(await pressesAgain(journey, user))) return;
    }
  }
}

/** A failure must not be claimed for what the service has done. */
async function doubts(journey: Journey, user: User) {
  const claim = user.lastClaim();
  if (!claim) return;
  const isDone = await journey.truth(user).then(
    () => true,
    () => false,
  );
  if (!isDone) return;
  // A repeat that was on its way may have done it since: then the app says so itself.
  while (!user.isQuiet(300)) await sleep(50);
  if (user.said.at(-1) === claim) user.faults.push(`It says "${claim}", but it is done`);
}

async function holds(journey: Journey, user: User, before = '') {
  const end = Date.now() + 5000;
  for (;;) {
    try {
      return await journey.truth(user);
    } catch (error) {
      if (Date.now() > end) {
        throw new Error(before ? `${before}; ${reasonOf(error)}` : reasonOf(error));
      }
      await sleep(250);
    }
  }
}

/** A comparison that failed, in one line. */
function reasonOf(error: unknown) {
  const { matcherResult: found } = error as { matcherResult?: Record<string, unknown> };
  if (!found || !('actual' in found)) return error instanceof Error ? error.message : String(error);
  return `found ${JSON.stringify(found.actual)}, not ${JSON.stringify(found.expected)}`;
}

const reads = /\.(get|search|is|resolve)/;

export const writes = ({ method, vk }: Step) =>
  vk ? !reads.test(vk) : method !== 'GET' && method !== 'HEAD';

function stepsOf(log: LoggedRequest[], opened: number): Step[] {
  const counts = new Map<string, number>();
  return log.map(({ method, path, body }, index) => {
    const afterPress = index >= opened;
    const vk = path === '/vk/proxy' ? (body as { method: string }).method : undefined;
    const step = {
      method,
      path: path.replace(/[0-9a-f]{8}-[0-9a-f-]{27}|-?\d{3,}/g, '*'),
      vk,
      afterPress,
    };
    const kind = JSON.stringify(step);
    const nth = counts.get(kind) ?? 0;
    counts.set(kind, nth + 1);
    return { ...step, nth };
  });
}
