import { type Account, perAccount } from './world';

const underWay = perAccount(() => new Set<() => void>());

/** A longer one would fire at once. The service doesn't run for weeks. */
const LONGEST_TIMER_MS = 2 ** 31 - 1;

/** Work that ends in so many seconds, or as soon as a test calls `account.finishWork()`. */
export function later(account: Account, seconds: number, end: () => void) {
  const finish = () => {
    clearTimeout(timer);
    if (underWay(account).delete(finish)) end();
  };
  const timer = setTimeout(finish, Math.min(seconds * 1000, LONGEST_TIMER_MS));
  timer.unref();
  underWay(account).add(finish);
}

export function finishWork(account: Account) {
  for (const finish of [...underWay(account)]) finish();
}
