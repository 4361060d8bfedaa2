import type { VkConnectStatusReply } from '@/records/vk/vkConnect';
import { VkLoginController } from './VkLoginController';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

type Reply = Partial<VkConnectStatusReply> | 'lost';

/** A login whose browser ends with `result`; from each second on the service gives the reply noted there. */
async function login(result: string, replies: Record<number, Reply>) {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  const began = Date.now();
  const asked = jest.fn();
  const done = jest.fn();
  const start = jest.fn(async (_force: boolean) => ({ connect_id: '1', url: 'https://vk.ru' }));
  const controller = new VkLoginController({
    start,
    openBrowser: async () => result,
    onDone: done,
    async status() {
      asked();
      const second = (Date.now() - began) / 1000;
      const reply = Object.entries(replies).findLast(([from]) => Number(from) <= second)?.[1];
      if (reply === 'lost') throw new Error('no reply');
      return { status: 'pending', ...reply } as VkConnectStatusReply;
    },
  });
  void controller.start();
  // The service is asked from the return to the app on, never before.
  expect(asked).not.toHaveBeenCalled();
  await jest.advanceTimersByTimeAsync(0);
  return { controller, start, done, phase: () => controller.state().phase };
}

const after = (seconds: number) => jest.advanceTimersByTimeAsync(seconds * 1000);
const success = { status: 'done', name: 'Анна', groups_without_rights: ['5'] };

test.each<[string, string, Record<number, Reply>, string, number]>([
  ['closed', 'dismiss', {}, 'cancelled', 3],
  ['closed without reception', 'cancel', { 0: 'lost' }, 'timeout', 45],
  ['closed after a login, in a tunnel', 'dismiss', { 0: 'lost', 15: success }, 'done', 15],
  ['declined', 'success', { 0: { status: 'error', error: 'cancelled' } }, 'cancelled', 0],
  ['a late success', 'dismiss', { 2: success }, 'done', 3],
  ['a slow success', 'success', { 0: 'lost', 30: success }, 'done', 30],
  ['no answer', 'success', {}, 'timeout', 45],
  ['refused', 'success', { 0: { status: 'error', error: 'expired' } }, 'error', 0],
])('%s: the login ends as it should, and not before', async (_, result, replies, end, seconds) => {
  const { phase, done } = await login(result, replies);
  if (seconds) {
    await after(seconds - 0.1);
    expect(phase()).toBe('waiting');
    await after(1.6);
  }
  expect(phase()).toBe(end);
  expect(done).toHaveBeenCalledTimes(end === 'done' ? 1 : 0);
});

test('a login given up for lost is found again when the user comes back to the app', async () => {
  const { controller, phase, done } = await login('success', { 60: success });
  await after(46);
  expect(phase()).toBe('timeout');
  await after(14);
  controller.onAppActive();
  await after(0);
  expect(phase()).toBe('done');
  expect(done).toHaveBeenCalledTimes(1);
});

test('leaving: a success reported meanwhile counts, a request that hangs holds nobody', async () => {
  const first = await login('success', { 6: success });
  await after(5.9);
  expect(first.controller.state().slow).toBe(true);
  await after(0.05);
  jest.setSystemTime(Date.now() + 100);
  await first.controller.cancel();
  expect(first.phase()).toBe('done');

  const declined = await login('success', { 6: { status: 'error', error: 'cancelled' } });
  await after(5.95);
  jest.setSystemTime(Date.now() + 100);
  await declined.controller.cancel();
  expect(declined.controller.state()).toMatchObject({ phase: 'cancelled', runningAction: null });

  const second = await login('success', {});
  Object.assign(second.controller, { requestStatus: () => new Promise(() => {}) });
  void second.controller.cancel();
  expect(second.controller.state().runningAction).toBe('cancel');
  await after(3);
  expect(second.phase()).toBe('idle');
});

test('another page: VK is asked for its choice, and what began before no longer counts', async () => {
  const { controller, start, phase } = await login('success', { 0: success });
  expect(controller.state().done).toMatchObject({ name: 'Анна', groupsWithoutRights: ['5'] });
  void controller.notMe();
  void controller.start();
  expect(phase()).toBe('opening');
  controller.dispose();
  await after(60);
  expect(phase()).toBe('opening');
  expect(start.mock.calls).toEqual([[false], [true]]);
});
