import { AxiosError, type InternalAxiosRequestConfig, isCancel } from 'axios';
import { fastForward } from '@/testing/fastForward';
import { createOnceRunner } from './createOnceRunner';
import { VkApiError } from './VkApiError';
import { DoneOtherwiseError, isOutcomeUnknown } from './writeOutcome';

const config = { method: 'post' } as InternalAxiosRequestConfig;
const noReply = new AxiosError('Network Error', 'ERR_NETWORK', config);
const refusal = new AxiosError('Refused', undefined, config, undefined, {
  ...{ status: 422, data: { detail: 'Нет' }, headers: {}, statusText: '', config },
});

/** A team that has invited the same address before; `next` is what becomes of the next requests. */
function team() {
  const invitations = [{ id: 'old', email: 'a@b.ru' }];
  const next: { acts?: boolean; error?: Error; isCutOff?: boolean }[] = [];
  let isCutOff = false;
  /** A start of the app: only the device remembers what was before it. */
  const start = () => {
    const runner = createOnceRunner('invitations');
    return (email = 'a@b.ru', id = email) =>
      runner.create(id, {
        load: async () => (isCutOff ? Promise.reject(noReply) : [...invitations]),
        body: email,
        isCreatedFrom: (invitation, address) => invitation.email === address,
        async send() {
          const { acts = true, error, ...more } = next.shift() ?? {};
          isCutOff = more.isCutOff === true;
          const made = { id: `${invitations.length}`, email };
          if (acts) invitations.push(made);
          if (error) throw error;
          return made;
        },
        waitMs: 0,
      });
  };
  return { invitations, next, start, reconnect: () => (isCutOff = false) };
}

test.each([
  ['the reply is lost', { error: noReply }, true],
  ['the request is lost', { acts: false, error: noReply }, false],
  ['the reply is lost, and the look after it too', { error: noReply, isCutOff: true }, false],
  ['it is refused', { acts: false, error: refusal }, false],
])('a record is created once though %s and the app is closed', async (_what, trouble, isFound) => {
  const { invitations, next, start, reconnect } = team();
  next.push(trouble);
  const first = start()();
  await (isFound
    ? expect(first).resolves.toMatchObject({ id: '1' })
    : expect(first).rejects.toThrow());
  reconnect();
  if (!isFound) await expect(start()()).resolves.toMatchObject({ id: '1' });
  expect(invitations).toHaveLength(2);
  // Once it is certain, another press is a new wish.
  await start()();
  expect(invitations).toHaveLength(3);
});

test.each([
  ['arrived at once', false],
  ['was found only by a second press', true],
])(
  'a record that looks the same and %s is not taken for one that never arrived',
  async (_how, isLate) => {
    const { invitations, next, start, reconnect } = team();
    const invite = start();
    await invite('c@d.ru', 'second');
    next.push({ acts: false, error: noReply });
    await expect(invite('c@d.ru', 'first')).rejects.toThrow();
    if (isLate) {
      next.push({ error: noReply, isCutOff: true });
      await expect(invite('c@d.ru', 'second')).rejects.toThrow();
      reconnect();
    }
    await invite('c@d.ru', 'second');
    await invite('c@d.ru', 'first');
    expect(invitations).toHaveLength(4);
  },
);

test('a second press is cancelled while the first one runs', async () => {
  const { invitations, start } = team();
  const invite = start();
  const first = invite();
  const again = await invite().catch((error) => error);
  expect(isCancel(again)).toBe(true);
  await Promise.all([first, invite('c@d.ru')]);
  expect(invitations).toHaveLength(3);
});

test('nor can it be pressed again before it is told apart from one that is still unconfirmed', async () => {
  const { create } = createOnceRunner('imports');
  const posts: { id: string }[] = [];
  let again: Promise<unknown> | undefined;
  const add = (id: string, send: () => Promise<unknown>): Promise<unknown> =>
    create(id, {
      load: async () => {
        if (posts.length > 0) again ??= add(id, send).catch((error) => error);
        return [...posts];
      },
      body: 'Ярмарка',
      isCreatedFrom: () => true,
      send,
      waitMs: 0,
    });
  await expect(add('first message', () => Promise.reject(noReply))).rejects.toThrow();
  await add('second message', async () => posts.push({ id: 'post' }));
  expect(isCancel(await again)).toBe(true);
  expect(posts).toHaveLength(1);
});

test.each([
  ['has done it meanwhile', true],
  ['has not', false],
])('a change that VK refuses is no failure if somebody else %s', async (_what, isDone) => {
  const refused = new VkApiError(15, 'Access denied', 'groups.unban');
  const lifted = createOnceRunner('lifted bans').change('5', {
    findDone: async () => isDone || undefined,
    send: () => Promise.reject(refused),
    waitMs: 0,
  });
  await (isDone ? expect(lifted).resolves.toBe(true) : expect(lifted).rejects.toBe(refused));
});

test('a change that failed before it was sent is not taken for a colleague’s', async () => {
  const { change } = createOnceRunner('steps');
  const deliver = (prepare: () => Promise<unknown>) =>
    change('order', { prepare, send: async () => 'sent', findDone: async () => 'found' });
  await expect(deliver(() => Promise.reject(noReply))).rejects.toThrow();
  await expect(deliver(async () => {})).resolves.toBe('sent');
});

test('what a colleague has done otherwise is told, not taken for done; another press asks for the own wish', async () => {
  let term = 'an hour';
  const ban = () =>
    createOnceRunner('bans').change('anna', {
      send: async () => {
        if (term === 'an hour') throw new AxiosError('Network Error', 'ERR_NETWORK', config);
        term = 'for ever';
      },
      findDone: async () => {
        if (term === 'for ever') return true;
        if (term) throw new DoneOtherwiseError(`Banned for ${term}`);
      },
      waitMs: 0,
    });
  await expect(ban()).rejects.toThrow('Banned for an hour');
  term = '';
  await ban();
  expect(term).toBe('for ever');
});

test('a check that answers “not yet” and is then cut off leaves the outcome unknown', async () => {
  const findDone = jest.fn().mockRejectedValue(noReply).mockResolvedValueOnce(undefined);
  const send = () => Promise.reject(new AxiosError('Network Error', 'ERR_NETWORK', config));
  const change = createOnceRunner('bans').change('1', { send, findDone });
  const error = await fastForward(change.catch((reason) => reason));
  expect(isOutcomeUnknown(error)).toBe(true);
});
