import { signInTestAccount } from '@/testing/testSignIn';
import { testService } from '../../../service/testing/testService';
import { api } from '../api/api';
import { installGlobalErrorHandler, logError, logFailure, logInfo, readLog } from './localLog';

const service = testService();
const file = 'crash-log.txt';
beforeEach(() => testDevice.files.clear());

test('lines that are logged at once all arrive, in order', async () => {
  expect(await readLog()).toBe('(нет логов)');
  const error = new Error('сбой');
  error.stack = '1\n2\n3\n4\n5\n6';
  for (let i = 0; i < 20; i++) logInfo(`вкладка ${i}`);
  logError('не вышло', error);
  logError('просто', 'текст');

  const lines = (await readLog()).split('\n');
  expect(lines).toHaveLength(23);
  expect(lines[19]).toMatch(/^\[\d{4}-\d\d-\d\d \d\d:\d\d:\d\d\] INFO {2}вкладка 19$/);
  expect(lines[20]).toMatch(/ERROR не вышло \| сбой \| stack: 1 << 2 << 3 << 4 << 5$/);
  expect(lines[21]).toMatch(/ERROR просто$/);
});

test('the log that a user shares holds no keys', async () => {
  const failure = new Error('GET https://vk.com/a?access_token=vk1.a.Ab9_-Zk3Qd8vRt5Lw1Xn7 failed');
  logError('Стена не загрузилась', failure);
  logInfo('Key vk1.a.Ab9_-Zk3Qd8vRt5Lw1Xn7 renewed');
  expect(await readLog()).toMatch(/Стена не загрузилась \| .*\n.* renewed\n$/);
  expect(await readLog()).not.toContain('Zk3Qd8');
});

test('the log tells support what the app has kept to itself, and which save has failed', async () => {
  jest.spyOn(console, 'warn').mockImplementation();
  logFailure('Draft not saved:', new Error('disk is full'));
  expect(await readLog()).toMatch(/ERROR Draft not saved: disk is full\n$/);

  const account = await signInTestAccount(service.url);
  await account.fault({ path: '/vk/*', status: 503, times: 2 });
  const unban = () => api.delete('/vk/comment-guard/anna_cakes/banned/501');
  await expect(unban()).rejects.toThrow();
  const line = /ERROR delete \/vk\/comment-guard\/…\/banned\/…: 503\n$/;
  expect(await readLog()).toMatch(line);
  // One that is repeated until it succeeds doesn't fill the log.
  logInfo('press → tab wall');
  await expect(unban()).rejects.toThrow();
  expect(await readLog()).toMatch(/tab wall\n$/);
});

test('a log that has grown too long loses its older half', async () => {
  const line = `${'x'.repeat(99)}\n`;
  testDevice.files.set(file, line.repeat(2048));
  logInfo('ещё целый');
  expect((await readLog()).startsWith('x')).toBe(true);
  logInfo('уже нет');
  const text = await readLog();
  expect(text.startsWith(`[TRIMMED]\n${line}`)).toBe(true);
  expect(text).toMatch(/ещё целый\n.*уже нет\n$/);
  expect(text.length).toBeLessThan(110_000);
});

test('the log of a run begins with its start, and has an uncaught error before the platform reacts to it', async () => {
  const reaction = jest.fn();
  ErrorUtils.setGlobalHandler(reaction);
  installGlobalErrorHandler();
  logError('рано');
  const error = new Error('сбой');
  ErrorUtils.getGlobalHandler()(error, true);
  expect(reaction).toHaveBeenCalledWith(error, true);
  expect(await readLog()).toMatch(
    /^.*App started — .*\n.*рано\n.*ERROR \[FATAL\] сбой \| сбой \| stack: /,
  );
});
