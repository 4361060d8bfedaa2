import { runSerially } from '@/platform/store/runSerially';
import { assertAccountSession, captureAccountSession } from './accountSession';

/**
 * A queue for each `key`, like `runSerially`, but of the signed-in account: a task that still waits when the account
 * changes is cancelled, because its requests would go out in the name of the next one.
 */
export function runInAccountQueue<T>(key: string, task: () => Promise<T>): Promise<T> {
  const session = captureAccountSession();
  return runSerially(`${key}:${session.id}`, () => {
    assertAccountSession(session);
    return task();
  });
}
