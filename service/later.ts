import { type Account, perAccount } from './world';

const underWay = perAccount(() => new Set<() => void>());

/** Work that ends in so many seconds, or as soon as a test calls `account.finishWork()`. */
export function later(account: Account, seconds: number, end: () => void) {
  const finish = () => {
    clearTimeout(timer);
    if (underWay(account).delete(finish)) end();
  };
  const timer = setTimeout(finish, seconds * 1000);
  timer.unref();
  underWay(account).add(finish);
}

export function finishWork(account: Account) {
  for (const finish of [...underWay(account)]) finish();
}
