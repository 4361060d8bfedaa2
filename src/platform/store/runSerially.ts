const last = new Map<string, Promise<unknown>>();

/** Runs the tasks of one key one after another, in the order they were asked for. */
export function runSerially<T>(key: string, task: () => Promise<T>): Promise<T> {
  const running = (last.get(key) ?? Promise.resolve()).then(task);
  const settled = running
    .catch(() => {})
    .then(() => {
      if (last.get(key) === settled) last.delete(key);
    });
  last.set(key, settled);
  return running;
}
