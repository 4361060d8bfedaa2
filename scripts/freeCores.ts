import { availableParallelism, loadavg } from 'node:os';

/** The number of processor cores that no other work, such as the unit tests, is using; at least one or two. */
export function freeCores() {
  const cores = availableParallelism();
  const free = Math.round(cores - (loadavg()[0] ?? 0));
  return Math.max(1, Math.min(cores - 1, Math.max(2, free)));
}
