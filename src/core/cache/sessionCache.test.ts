/*
 * Runs the session cache against a test service and the notices and storage of `testDevice`, and
 * checks what the user is told, what is sent and what is kept. Tests that sign in take the cache
 * from `getSessionCache` afterwards, because a change of account replaces both client and
 * persister. `load` drops the error of a request, so a failure shows only in notices and in the
 * service's log. The last two tests use a mocked loader and fake timers instead, to follow the
 * retries that `refetchOutdated` plans.
 */
import {
  focusManager,
  MutationObserver,
  type MutationObserverOptions,
  QueryObserver,
} from '@tanstack/react-query';
import {
  persistQueryClientRestore,
  persistQueryClientSave,
} from '@tanstack/react-query-persist-client';
import { AxiosError, isCancel } from 'axios';
import { onToast } from '@/core/toast';
import { signInTestAccount } from '@/testing/testSignIn';
import { testService } from '../../../service/testing/testService';
import { api } from '../api/api';
import { recordRateLimit, resetRateLimit } from '../api/rateLimit';
import { useAuth } from '../session/useAuth';
import { getSessionCache, setNotifyErrorsEnabled } from './sessionCache';

const service = testService();

/** Loads like a screen, with the default number of retries but without their delay. */
async function load(path: string, meta?: { silent: boolean }) {
  // Looked up anew for each load, since a client kept from before a sign-in would belong to the
  // account that was left.
  const { queryClient } = getSessionCache();
  const { retry } = queryClient.getDefaultOptions().queries ?? {};
  const queryFn = async () => (await api.get(path)).data;
  await queryClient
    .fetchQuery({ queryKey: [path], queryFn, meta, retry, retryDelay: 1 })
    .catch(() => {});
}

test('failed loads are tried again and announced as they deserve', async () => {
  const account = await signInTestAccount(service.url);
  const refused = (path: string, status: number, detail: string) => ({
    path,
    status,
    times: 9,
    body: { detail },
  });
  await account.fault(
    refused('/broken', 500, 'Сбой'),
    refused('/quiet', 500, 'Тихий сбой'),
    refused('/closed', 403, 'Нет доступа'),
    refused('/setup', 400, 'VK-токен не настроен'),
    refused('/vk', 400, 'HTTPSConnectionPool: Read timed out'),
    refused('/off', 400, 'Выключено'),
    { path: '/lost', lost: 'request', times: 9 },
  );

  // A failed query holds no data that could count as fresh, so the second load of `/broken` goes
  // to the service again.
  for (const path of ['/broken', '/broken', '/closed', '/setup', '/vk', '/lost']) await load(path);
  await load('/quiet', { silent: true });
  // The switch is a module variable: it stays off until it is set again or the account changes.
  setNotifyErrorsEnabled(false);
  await load('/off');
  setNotifyErrorsEnabled(true);

  // Two failed loads of `/broken` give one notice, while `/setup` and the lost request give none.
  expect(testDevice.notices.map(({ title, body }) => `${title}: ${body}`)).toEqual([
    'Ошибка загрузки: Сбой',
    'Ошибка загрузки: Нет доступа',
    'Ошибка загрузки: Нет связи с VK (сетевая ошибка). Попробуйте ещё раз',
  ]);
  const sent = async (path: string) => (await account.log('GET', path)).length;
  // Each load of `/broken` is one request and two retries, so two loads make 2 × 3 = 6. A 403 or a
  // missing reply isn't worth a retry. Without an observer these queries aren't active, so
  // `refetchOutdated` adds no requests.
  expect([await sent('/broken'), await sent('/closed'), await sent('/lost')]).toEqual([6, 1, 1]);
});

test('nothing of the account that was left completes, stays or is announced', async () => {
  const account = await signInTestAccount(service.url);
  const left = getSessionCache().queryClient;
  const saved = jest.fn();
  const reply = Promise.withResolvers<void>();
  const save = new MutationObserver(left, { mutationFn: () => reply.promise, onSuccess: saved });
  // Turns the rejection into a value, which is examined below, and handles it before the logout is
  // awaited.
  const mutation = save.mutate(undefined).catch((error) => error);
  await account.fault({ path: '/notes', held: 'reply', status: 500, body: { detail: 'Поздно' } });
  const loading = load('/notes');

  // Has to come before both replies are released, so that they reach a client whose session is
  // already over.
  await useAuth.getState().logout();
  reply.resolve();
  await account.letGo();
  await loading;

  expect(isCancel(await mutation)).toBe(true);
  expect(saved).not.toHaveBeenCalled();
  expect(getSessionCache().queryClient).not.toBe(left);
  expect(left.getQueryCache().getAll()).toEqual([]);
  expect(JSON.stringify(testDevice.notices)).not.toContain('Поздно');
});

test('the copy on the device is written once for many events, and read back', async () => {
  await signInTestAccount(service.url);
  const { queryClient, persister } = getSessionCache();
  const written = () => [...testDevice.secure.values()].filter((text) => text.includes('Заметка'));

  const notes = { items: [null, { id: '1', text: 'Заметка' }], total: 2 };
  queryClient.setQueryData(['notes'], notes);
  queryClient.setQueryData(['settings'], { items: null });
  // Saves only wait for their turn; nothing reaches the storage before `flush`.
  for (let i = 0; i < 3; i++) await persistQueryClientSave({ queryClient, persister });
  expect(written()).toEqual([]);
  await persister.flush();
  expect(written()).toHaveLength(1);
  const [first] = written();
  await persistQueryClientSave({ queryClient, persister });
  await persister.flush();
  // A saved client carries the time of its saving, so comparing the whole text can reveal a
  // needless second write, which a count of entries would miss.
  expect(written()).toEqual([first]);

  // Empties the memory, so that what is found after the restore can only come from the device.
  queryClient.clear();
  await persistQueryClientRestore({ queryClient, persister });
  // The empty place is dropped from the items, but `total` still says 2.
  expect(queryClient.getQueryData(['notes'])).toEqual({ ...notes, items: notes.items.slice(1) });
  // Another device may have changed them since, so the next screen fetches them.
  expect(queryClient.getQueryState(['notes'])?.isInvalidated).toBe(true);
  expect(queryClient.getQueryData(['settings'])).toBeUndefined();
});

test('of long notes the copy holds the first ones, and the rest is fetched after a start', async () => {
  await signInTestAccount(service.url);
  const { queryClient, persister } = getSessionCache();
  // Each text has 8 × 6000 = 48,000 characters. The copy keeps two whole notes and leaves out the
  // third, while `total` stays 3.
  const items = ['1', '2', '3'].map((id) => ({ id, text: 'Заметка '.repeat(6000) }));
  queryClient.setQueryData(['notes'], { items, total: 3 });
  await persistQueryClientSave({ queryClient, persister });
  await persister.flush();
  queryClient.clear();
  await persistQueryClientRestore({ queryClient, persister });
  expect(queryClient.getQueryData(['notes'])).toEqual({ items: items.slice(0, 2), total: 3 });
  expect(queryClient.getQueryState(['notes'])?.isInvalidated).toBe(true);
});

test('a pause that a badge has caused is told to whoever waits for a screen', () => {
  const told: string[] = [];
  onToast(({ message }) => told.push(message));
  recordRateLimit('40');
  expect(told).toEqual([]);

  resetRateLimit();
  // Stays pending, so the query has no data. Together with the subscription below, that makes it a
  // screen that is waiting.
  const queryFn = () => new Promise(() => {});
  const screen = new QueryObserver(getSessionCache().queryClient, {
    queryKey: ['screen'],
    queryFn,
  });
  const leave = screen.subscribe(() => {});
  recordRateLimit('40');
  expect(told).toEqual(['Слишком много действий подряд, подождите 40 с']);
  leave();
  resetRateLimit();
});

test('a failed mutation is told by a toast, without a reply too, unless somebody else tells it', async () => {
  const account = await signInTestAccount(service.url);
  const toasts: string[] = [];
  onToast(({ message }) => toasts.push(message));
  await account.fault({ path: '/lost', lost: 'request', times: 9 });
  const run = (options: Partial<MutationObserverOptions>) =>
    new MutationObserver(getSessionCache().queryClient, {
      mutationFn: () => api.post('/lost'),
      ...options,
    })
      .mutate(undefined)
      .catch(() => {});

  // The first two runs must add no toast: one has its own `onError`, the other says that its
  // caller tells the error.
  await run({ onError: () => {} });
  await run({ meta: { callerTellsError: true } });
  // `silent` mutes the system notice but not the toast. Without a reply the outcome is unknown,
  // hence the "Возможно" before the title.
  await run({ meta: { silent: true, errorTitle: 'Не выключено' } });
  expect(toasts).toEqual([expect.stringContaining('Возможно, не выключено. Нет связи с сервером')]);
});

test('a list that keeps failing is asked for once a minute, however often it was pulled', async () => {
  jest.useFakeTimers();
  const { queryClient } = getSessionCache();
  const queryKey = ['unreachable'];
  const load = jest.fn().mockRejectedValue(new AxiosError('No connection'));
  const stop = new QueryObserver(queryClient, { queryKey, queryFn: load }).subscribe(() => {});
  // Pulls come 7 s apart, and each failure replaces the planned retry and lengthens its pause by
  // half: 3 s, 4.5 s, 6.75 s and so on up to 60 s.
  for (let pulls = 0; pulls < 20; pulls++) {
    void queryClient.invalidateQueries({ queryKey });
    await jest.advanceTimersByTimeAsync(7000);
  }

  // Forgets the calls but keeps the rejection. The last pull was at 133 s, so retries follow at
  // 193 s, 253 s and so on to 733 s: ten before the clock stops at 740 s.
  load.mockClear();
  await jest.advanceTimersByTimeAsync(10 * 60_000);
  expect(load).toHaveBeenCalledTimes(10);
  stop();
  jest.useRealTimers();
});

test('a list that was lost before the app went to the background is there when the app is back', async () => {
  jest.useFakeTimers();
  const { queryClient } = getSessionCache();
  const load = jest.fn(async () => 'found').mockRejectedValueOnce(new AxiosError('No connection'));
  // React Query's own retries and its refetch on focus are off, so only the planned retry can
  // bring the data.
  const query = { queryKey: ['away'], queryFn: load, retry: false, refetchOnWindowFocus: false };
  const list = new QueryObserver(queryClient, query);
  const stop = list.subscribe(() => {});
  await jest.advanceTimersByTimeAsync(0);
  // The retry is due after 3 s, finds the app in the background and waits for the focus.
  focusManager.setFocused(false);
  await jest.advanceTimersByTimeAsync(60_000);
  expect(load).toHaveBeenCalledTimes(1);
  focusManager.setFocused(true);
  await jest.advanceTimersByTimeAsync(0);
  expect(list.getCurrentResult().data).toBe('found');
  stop();
  jest.useRealTimers();
});
