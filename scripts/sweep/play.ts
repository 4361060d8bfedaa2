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

/** A request of a journey: the nth of its kind, before or after the tested press. */
export type Step = { method: string; path: string; vk?: string; nth: number; afterPress: boolean };

/** One journey with at most one trouble: the request `step` fails, or somebody else acts at the same time. */
export type Run = {
  journey: Journey;
  step?: Step;
  trouble?: string;
  /** Milliseconds that the phone's clock is fast. */
  clockAhead?: number;
  /** A key of the journey's `others`, run before the press, or during the request `step`. */
  other?: string;
};

export type Setup = { browser: Browser; address: string; photo?: string };

export type Outcome = { problem?: string; said: string[]; steps: Step[] };

export async function play(run: Run, { browser, address, photo }: Setup): Promise<Outcome> {
  const { journey, step } = run;
  const trouble: Trouble = (run.trouble && troubles[run.trouble]) || {};
  const account = await testAccount(address, { data: (journey.data ?? connectedAccount)() });
  const context = await browser.newContext({
    ...phone,
    baseURL: address,
    ...signedIn(address, account, !journey.startsSignedOut),
  });
  if (run.clockAhead) await context.addInitScript(moveClock(run.clockAhead));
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
    if (trouble.pressedTwice)
      await user.withTimeout(500, () => journey.press(user)).catch(() => {});
    if (trouble.killedAfter !== undefined) await sleep(trouble.killedAfter);
    if (trouble.killedAfter === undefined || (await retryPress(journey, user)))
      await followUp(journey, user, trouble.fault?.outage);
    await expectTruth(journey, user);
    steps = collectSteps(await account.log(), opened);
    await user.start();
    await user.findsTheApp(journey.endsAccount ? 'Войти' : undefined);
    await expectTruth(journey, user);
    if (user.faults.length) throw new Error([...new Set(user.faults)].join('; '));
  } catch (error) {
    problem = describeError(error);
    if (photo) await user.page.screenshot({ path: photo }).catch(() => {});
  }
  await context.close();
  return { problem, said: user.said, steps };
}

/** Runs in the page. */
const moveClock = (ahead: number) => `{
  const Real = Date;
  const now = () => Real.now() + ${ahead};
  globalThis.Date = new Proxy(Real, {
    construct: (target, args, caller) =>
      Reflect.construct(target, args.length > 0 ? args : [now()], caller),
    get: (target, name) => (name === 'now' ? now : Reflect.get(target, name)),
  });
}`;

/** The app finds out whether an earlier request has arrived. It offers no retry meanwhile, and the user waits. */
const VERIFYING = /узнаём/;

function ignoreGone(error: unknown) {
  if (!(error instanceof Gone)) throw error;
}

/** Repeats the journey after a restart. If the control is gone, the first press must have taken effect. */
async function retryPress(journey: Journey, user: User) {
  user.forget();
  user.isBack = true;
  await user.start();
  try {
    await user.withTimeout(6000, () => journey.open(user));
    // The app first finds out what became of the earlier press.
    const press = () => user.withTimeout(6000, () => journey.press(user));
    await press().catch(async (error) => {
      if (!(await user.sees(VERIFYING))) throw error;
      while (await user.sees(VERIFYING)) await sleep(200);
      await press();
    });
    return true;
  } catch (error) {
    if (!(error instanceof Gone)) throw error;
    await expectTruth(journey, user, error.message);
    return false;
  }
}

/** Waits until the app shows that all is done, and repeats the press while the app offers a retry. */
async function followUp(journey: Journey, user: User, outage = 0) {
  const end = Date.now() + 90_000;
  /** Nobody starts the app anew in the tunnel in which he has just pressed. */
  const isConnectedAt = Date.now() + outage;
  for (let presses = 0; presses < 8 && Date.now() < end; ) {
    if (await journey.done(user)) {
      // An optimistic update can still be rolled back.
      if (user.isQuiet(600)) return;
      await sleep(100);
      continue;
    }
    await checkFailureClaim(journey, user);
    if (await user.follow()) continue;
    await sleep(100);
    if (!user.isQuiet(2000) || (await user.sees(VERIFYING))) continue;
    presses += 1;
    try {
      await user.withTimeout(2500, () => journey.press(user));
    } catch (error) {
      if (!(error instanceof Gone)) throw error;
      if (Date.now() < isConnectedAt) await sleep(isConnectedAt - Date.now());
      else if (!(await retryPress(journey, user))) return;
    }
  }
}

/** Reports a fault if the app says that something has failed although the service has done it. */
async function checkFailureClaim(journey: Journey, user: User) {
  const claim = user.lastClaim();
  if (!claim) return;
  const isDone = await journey.truth(user).then(
    () => true,
    () => false,
  );
  // A chat takes back what it says above its field as soon as the user presses again.
  if (!isDone || !(await user.sees(claim.split('\n')[0] ?? claim))) return;
  // Not if a retry has succeeded meanwhile: then the app shows a new message.
  while (!user.isQuiet(300)) await sleep(50);
  if (user.said.at(-1) === claim) user.faults.push(`It says "${claim}", but it is done`);
}

async function expectTruth(journey: Journey, user: User, before = '') {
  // Its own requests fail, too, while there is no connection.
  const end = Date.now() + 12_000;
  for (;;) {
    try {
      return await journey.truth(user);
    } catch (error) {
      if (Date.now() > end) {
        throw new Error(before ? `${before}; ${describeError(error)}` : describeError(error));
      }
      await sleep(250);
    }
  }
}

/** The message of an error; for a failed `expect` in one line. */
function describeError(error: unknown) {
  const { matcherResult: found } = error as { matcherResult?: Record<string, unknown> };
  if (!found || !('actual' in found)) return error instanceof Error ? error.message : String(error);
  return `found ${JSON.stringify(found.actual)}, not ${JSON.stringify(found.expected)}`;
}

const reads = /\.(get|search|is|resolve)/;

export const writes = ({ method, vk }: Step) =>
  vk ? !reads.test(vk) : method !== 'GET' && method !== 'HEAD';

function collectSteps(log: LoggedRequest[], opened: number): Step[] {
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
