import { QueryClientProvider } from '@tanstack/react-query';
import { renderHook, waitFor } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { AppState } from 'react-native';
import { onToast } from '@/core/toast';
import type { Settings } from '@/records/settings/settings';
import { fastForward } from '@/testing/fastForward';
import { signInTestAccount } from '@/testing/testSignIn';
import { testService } from '../../../service/testing/testService';
import { getSessionCache } from '../cache/sessionCache';
import { accountStorageKey } from '../session/accountSession';
import { saveSettings } from '../settings/saveSettings';
import { refreshSettings } from '../settings/settings';
import { SETTINGS_KEY } from '../settings/storedSettings';
import { useSaveSettings } from '../settings/useSaveSettings';
import { ActiveGroupProvider, KeepActiveGroup, useActiveGroup } from './activeGroup';
import { atWork } from './atWork';
import { rememberCommunityNumber } from './communityNumbers';

const service = testService();

let toasts: string[];
beforeEach(() => {
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false });
  toasts = [];
  onToast(({ message }) => toasts.push(message));
});

const inApp = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={getSessionCache().queryClient}>
    <ActiveGroupProvider>{children}</ActiveGroupProvider>
  </QueryClientProvider>
);

const groups = ['1', '2', '3'].map((id) => ({ group_id: id, display_name: `Группа ${id}` }));
const quiet = () => new Promise((resolve) => setTimeout(resolve, 300));

const getSettings = () => getSessionCache().queryClient.getQueryData<Settings>(SETTINGS_KEY);

type Start = { server?: string; device?: string; faults?: number };

async function open({ server, device, faults = 0 }: Start) {
  const data = { settings: { groups, active_group_id: server } };
  const account = await signInTestAccount(service.url, { data });
  if (device) testDevice.plain.set(accountStorageKey('@active_group_id'), device);
  if (faults) {
    await account.fault({ path: '/settings/active-group', status: 503, times: faults });
  }
  const { result } = await renderHook(() => useActiveGroup(), { wrapper: inApp });
  await waitFor(() => expect(result.current.activeGroup).toBeTruthy());
  return {
    account,
    active: () => result.current.activeGroupId,
    nameIfElsewhere: result.current.nameIfElsewhere,
    choose(id: string, options?: object) {
      atWork.fire(true);
      result.current.setActiveGroupId(id, options);
    },
    chooseElsewhere: (group_id: string) =>
      account.request('PUT', '/settings/active-group', { group_id }).then(() => refreshSettings()),
    getSender: () => result.current.withActiveGroupSynced,
    onDevice: () => testDevice.plain.get(accountStorageKey('@active_group_id')),
    onServer: async () => (await account.request<Settings>('GET', '/settings')).active_group_id,
    sent: async () =>
      (await account.log('PUT')).map(({ body }) => (body as { group_id: string }).group_id),
  };
}

test.each([
  ['the device’s choice goes to a service that has none', { device: '2' }, '2', ['2']],
  ['without any choice it is the first community', {}, '1', ['1']],
  ['the service’s choice is adopted', { server: '3', device: '2' }, '3', []],
  ['a choice that is no longer connected does not count', { server: '9', device: '8' }, '1', ['1']],
])('at the start %s', async (_, start, id, sent) => {
  const app = await open(start);
  await waitFor(async () => expect([app.active(), await app.onServer()]).toEqual([id, id]));
  await quiet();
  expect(await app.sent()).toEqual(sent);
  expect(app.onDevice()).toBe(id);
  // The user is told when this device's choice is replaced.
  const isReplaced = 'device' in start && start.device !== id;
  expect(toasts).toEqual(isReplaced ? [`Активная группа: Группа ${id}`] : []);
});

describe('while the phone’s copy of the settings is all there is', () => {
  async function openWithCopy(older: object = {}) {
    const data = { settings: { groups, active_group_id: '2' } };
    const account = await signInTestAccount(service.url, { data });
    testDevice.plain.set(accountStorageKey('@active_group_id'), '2');
    await account.fault({ path: '/settings', held: 'request' });
    const copy = { ...data.settings, active_group_id: '1', ...older };
    getSessionCache().queryClient.setQueryData(SETTINGS_KEY, copy, { updatedAt: 1 });
    const { result } = await renderHook(
      () => ({ ...useActiveGroup(), save: useSaveSettings().mutateAsync }),
      { wrapper: inApp },
    );
    await waitFor(() => expect(result.current.isRestored).toBe(true));
    return { account, result };
  }

  test.each([
    ['', {}],
    [' of a community that it lacks', { groups: groups.slice(0, 1) }],
  ])('it doesn’t take back a newer choice%s', async (_what, older) => {
    const { account, result } = await openWithCopy(older);
    await account.letGo();
    await waitFor(async () => expect((await account.log('GET', '/settings'))[0]?.status).toBe(200));
    await quiet();
    expect([result.current.activeGroupId, toasts]).toEqual(['2', []]);
  });

  test('nor does it after a refused save, which shows it once more', async () => {
    const { account, result } = await openWithCopy();
    await account.fault({ method: 'POST', path: '/settings', status: 422 });
    await expect(result.current.save({ utm_enabled: true })).rejects.toThrow('422');
    await waitFor(() => expect(getSettings()?.active_group_id).toBe('2'));
    await quiet();
    expect([result.current.activeGroupId, toasts]).toEqual(['2', []]);
  });

  test('what is done for the community on screen goes there', async () => {
    const { account, result } = await openWithCopy({ active_group_id: '2' });
    await account.request('PUT', '/settings/active-group', { group_id: '3' });
    const getActive = async () =>
      (await account.request<Settings>('GET', '/settings')).active_group_id;
    const sent = result.current.withActiveGroupSynced(getActive);
    await account.letGo();
    expect(await sent).toBe('2');
  });

  test('a choice that it has already is sent all the same', async () => {
    const { account, result } = await openWithCopy();
    result.current.setActiveGroupId('1', { notify: false });
    await account.letGo();
    await waitFor(async () => expect(await account.log('PUT')).toHaveLength(1));
    await quiet();
    expect([result.current.activeGroupId, toasts]).toEqual(['1', []]);
  });
});

test('a refused save brings the earlier choice back and says so', async () => {
  const app = await open({ server: '1', faults: 1 });
  app.choose('2');
  expect(app.onDevice()).toBe('2');
  await waitFor(() =>
    expect(toasts).toEqual([
      'Активная группа: Группа 2',
      'Не удалось сменить сообщество. Выбор восстановлен.',
    ]),
  );
  await waitFor(() => expect(app.active()).toBe('1'));
  expect(app.onDevice()).toBe('1');
  app.choose('2');
  await waitFor(async () => expect(await app.onServer()).toBe('2'));
  await quiet();

  await app.chooseElsewhere('3');
  atWork.fire(false);
  await waitFor(() => expect(toasts.at(-1)).toBe('Активная группа: Группа 3'));
});

test('what was pressed for one community goes there, and the one chosen since stays', async () => {
  const app = await open({ server: '1' });
  // An import reads the garage first.
  const send = app.getSender();
  app.choose('3');
  await waitFor(async () => expect(await app.onServer()).toBe('3'));
  await quiet();
  expect(await send(app.onServer)).toBe('1');
  await waitFor(async () => expect(await app.onServer()).toBe('3'));
  expect(app.active()).toBe('3');
});

test('two presses on a slow line, each for the community that was on screen, go to both', async () => {
  const app = await open({ server: '1' });
  const sendForFirst = app.getSender();
  app.choose('3');
  await waitFor(async () => expect(await app.onServer()).toBe('3'));
  await quiet();
  const sent = [sendForFirst(app.onServer), app.getSender()(app.onServer)];
  expect(await Promise.all(sent)).toEqual(['1', '3']);
});

describe('another device’s choice, while the user is at work,', () => {
  async function openHeld() {
    const app = await open({ server: '1' });
    atWork.fire(true);
    await app.chooseElsewhere('2');
    await quiet();
    expect([app.active(), toasts]).toEqual(['1', []]);
    return app;
  }

  test('waits until he comes to something new', async () => {
    const app = await openHeld();
    atWork.fire(false);
    await waitFor(() => expect(app.active()).toBe('2'));
    expect(toasts).toEqual(['Активная группа: Группа 2']);
  });

  test('is replaced by the one on screen when he does something for that', async () => {
    const app = await openHeld();
    expect(await app.getSender()(app.onServer)).toBe('1');
    atWork.fire(false);
    await quiet();
    expect([app.active(), await app.onServer(), toasts]).toEqual(['1', '1', []]);
  });

  test('is replaced too if this one hasn’t heard of it, on a bad line', async () => {
    const app = await open({ server: '1' });
    await quiet();
    await app.account.request('PUT', '/settings/active-group', { group_id: '2' });
    await app.account.fault({ path: '/settings/active-group', lost: 'reply' });
    expect(await app.getSender()(app.onServer)).toBe('1');
  });

  test('counts at once when it disconnects the one on screen', async () => {
    const app = await openHeld();
    await app.account.request('POST', '/settings', { groups: groups.slice(1) });
    await refreshSettings();
    await waitFor(() => expect(app.active()).toBe('2'));
  });
});

test('a choice whose fate nobody knows stays on the screen until the service has it', async () => {
  const app = await open({ server: '1' });
  await app.account.fault(
    { method: 'PUT', path: '/settings/active-group', lost: 'request' },
    { method: 'GET', path: '/settings', status: 503, times: 9 },
  );
  app.choose('2');
  await waitFor(async () => expect(await app.account.log('GET', '/settings')).toHaveLength(2));
  await quiet();
  expect([app.active(), app.onDevice(), toasts]).toEqual(['2', '2', ['Активная группа: Группа 2']]);
  await app.account.clearFaults();
  await waitFor(async () => expect(await app.onServer()).toBe('2'));
  expect(app.active()).toBe('2');
});

test('a choice is sent ever more rarely while the service is down', async () => {
  jest.spyOn(console, 'warn').mockImplementation();
  const app = await open({ server: '1' });
  await app.account.fault({ path: '/settings*', status: 503, times: 99 });
  app.choose('2');
  const aMinute = new Promise((resolve) => setTimeout(resolve, 1500));
  await fastForward(aMinute);
  const { length } = await app.sent();
  expect(length).toBeGreaterThan(2);
  expect(length).toBeLessThan(9);
});

test('a service that has no choice and refuses one is asked once, and the device keeps its own', async () => {
  const app = await open({ device: '2', faults: 99 });
  await quiet();
  expect([app.active(), app.onDevice(), await app.sent()]).toEqual(['2', '2', ['2']]);
});

test('of a burst of choices only the last is saved', async () => {
  const app = await open({ server: '1' });
  for (const id of ['2', '3', '1', '2']) app.choose(id, { debounceMs: 100, notify: false });
  await waitFor(async () => expect(await app.onServer()).toBe('2'));
  app.choose('3');
  app.choose('1');
  await waitFor(async () => expect(await app.onServer()).toBe('1'));
  await quiet();
  expect(app.active()).toBe('1');
  expect(await app.sent()).toEqual(['2', '1']);
});

test('a choice made just before the user leaves the app is saved at once', async () => {
  const app = await open({ server: '1' });
  app.choose('2', { debounceMs: 60_000, notify: false });
  await waitFor(() => expect(app.active()).toBe('2'));
  for (const [, listener] of jest.mocked(AppState.addEventListener).mock.calls) {
    listener('background');
  }
  await waitFor(async () => expect(await app.onServer()).toBe('2'));
});

test('a choice that another device disconnects before it is sent is replaced without an error', async () => {
  const app = await open({ server: '1' });
  app.choose('2', { debounceMs: 300, notify: false });
  await app.account.request('POST', '/settings', {
    groups: groups.filter(({ group_id }) => group_id !== '2'),
  });
  await waitFor(() => expect(app.active()).toBe('1'));
  await quiet();
  expect(toasts).toEqual(['Активная группа: Группа 1']);
});

test('another community takes over when the active one is disconnected, and none after the last', async () => {
  const app = await open({ server: '2' });
  await saveSettings((form) => ({
    ...form,
    groups: form.groups.filter(({ group_id }) => group_id !== '2'),
  }));
  await waitFor(async () => expect([app.active(), await app.onServer()]).toEqual(['1', '1']));
  expect(toasts).toEqual(['Активная группа: Группа 1']);

  await saveSettings((form) => ({ ...form, groups: [] }));
  await waitFor(() => expect(app.active()).toBeNull());
});

test('a success names its community once another one is shown, even to a screen that is gone by then', async () => {
  const { nameIfElsewhere, ...app } = await open({ server: '1' });
  expect(nameIfElsewhere('Готово', '1')).toBe('Готово');
  app.choose('2');
  await waitFor(() => expect(app.active()).toBe('2'));
  expect(nameIfElsewhere('Готово', '1')).toBe('Готово: Группа 1');
});

test('what is open for a community goes on under the number that it gets meanwhile', async () => {
  const data = {
    settings: {
      groups: [...groups, { group_id: 'gorod', display_name: 'Город' }],
      active_group_id: 'gorod',
    },
  };
  const account = await signInTestAccount(service.url, { data });
  rememberCommunityNumber('gorod', '7');
  const { result } = await renderHook(() => useActiveGroup(), {
    wrapper: ({ children }: { children: ReactNode }) =>
      inApp({ children: <KeepActiveGroup>{children}</KeepActiveGroup> }),
  });
  await waitFor(() => expect(result.current.activeGroupId).toBe('gorod'));
  await account.request('POST', '/settings', {
    groups: [...groups, { group_id: '7', display_name: 'Город' }],
  });
  await refreshSettings();
  await waitFor(() => expect(result.current.activeGroup).toMatchObject({ group_id: '7' }));
  expect(result.current.activeGroupId).toBe('7');
});
