import { availableParallelism, loadavg } from 'node:os';

/** What others keep busy, such as the unit tests beside it, stays theirs; two are always taken. */
export function freeCores() {
  const cores = availableParallelism();
  return Math.min(cores - 1, Math.max(2, Math.round(cores - (loadavg()[0] ?? 0))));
}
