import { availableParallelism, loadavg } from 'node:os';

/** What others keep busy, such as the unit tests beside it, stays theirs; one or two are always taken. */
export function freeCores() {
  const cores = availableParallelism();
  const free = Math.round(cores - (loadavg()[0] ?? 0));
  return Math.max(1, Math.min(cores - 1, Math.max(2, free)));
}
