/*
 * Checks that a slow task, though it fails, holds back the next one of its key but not that of
 * another key.
 */
import { runSerially } from './runSerially';

test('tasks of one key follow one another, whatever becomes of each', async () => {
  const done: string[] = [];
  const write = (key: string, name: string, task: () => Promise<void>) =>
    runSerially(key, () => task().finally(() => done.push(name)));
  const slow = write('a', 'slow', async () => {
    await new Promise((resolve) => setTimeout(resolve, 20));
    throw new Error('disk');
  });
  // Would end at once by itself; only the queue puts it after "slow".
  const next = write('a', 'next', async () => {});
  await write('b', 'other', async () => {});
  await expect(slow).rejects.toThrow('disk');
  await next;
  expect(done).toEqual(['other', 'slow', 'next']);
});
