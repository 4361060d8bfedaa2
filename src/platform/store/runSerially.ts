const last = new Map<string, Promise<unknown>>();

/** A queue for each `key`: a task starts when the earlier ones with the same key have ended, failed ones too. */
export function runSerially<T>(key: string, task: () => Promise<T>): Promise<T> {
  const running = (last.get(key) ?? Promise.resolve()).then(task);
  const done = running
    .catch(() => {})
    .then(() => {
      if (last.get(key) === done) last.delete(key);
    });
  last.set(key, done);
  return running;
}
