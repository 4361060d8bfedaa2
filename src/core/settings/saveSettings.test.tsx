import { QueryClientProvider } from '@tanstack/react-query';
import { renderHook, waitFor } from '@testing-library/react-native';
import { isCancel } from 'axios';
import type { ReactNode } from 'react';
import { emptyBotConfig } from '@/records/bot/botConfig';
import type { Settings } from '@/records/settings/settings';
import { fastForward } from '@/testing/fastForward';
import { signInTestAccount } from '@/testing/testSignIn';
import type { TestAccount } from '../../../service/testing/testAccount';
import { testService } from '../../../service/testing/testService';
import { api } from '../api/api';
import { getSessionCache } from '../cache/sessionCache';
import { onToast, type Toast } from '../toast';
import { changeSettings, disconnectInSettings, saveSettings } from './saveSettings';
import { refreshSettings, useSettings } from './settings';
import {
  buildSettingsPayload,
  formFromServer,
  newGroupDraft,
  type SettingsForm,
} from './settingsForm';
import { useSaveSettings } from './useSaveSettings';

const service = testService();

beforeEach(() => {
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false });
});

const inCache = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={getSessionCache().queryClient}>{children}</QueryClientProvider>
);

const group = (id: string, fields = {}) => ({
  group_id: id,
  display_name: `Группа ${id}`,
  ...fields,
});
const bot = { ...emptyBotConfig(), greeting: 'Здравствуйте' };
const savedBot = { ...bot, rev: 1 };

async function openSettings(settings: object) {
  const account = await signInTestAccount(service.url, { data: { settings: { ...settings } } });
  const { result } = await renderHook(() => useSettings(), { wrapper: inCache });
  await waitFor(() => expect(result.current.data).toBeTruthy());
  const shown = () => getSessionCache().queryClient.getQueryData<Settings>(['settings']);
  return { account, shown };
}

const stored = (account: TestAccount) => account.request<Settings>('GET', '/settings');

const withGroup =
  (id: string, fields = {}) =>
  (form: SettingsForm): SettingsForm => ({
    ...form,
    groups: [
      ...form.groups.filter(({ group_id }) => group_id !== id),
      { ...newGroupDraft(id, `Группа ${id}`), ...fields },
    ],
  });

/** Another device: fetches the settings and saves the whole record with its change. */
const saveElsewhere = async (
  account: TestAccount,
  change: (form: SettingsForm) => SettingsForm,
) => {
  const record = await stored(account);
  const body = buildSettingsPayload(change(formFromServer(record)), record);
  await account.request('POST', '/settings', body);
};

test('a save goes on top of what another device has saved since, and takes nothing of it back', async () => {
  const { account, shown } = await openSettings({
    groups: [group('1'), group('2', { comment_guard: { enabled: true } })],
  });
  await saveElsewhere(account, (form) => ({
    ...withGroup('1', { community_token: 'key', bot })(withGroup('4')(form)),
    utmSource: 'elsewhere',
  }));
  await account.request('PUT', '/settings/active-group', { group_id: '4' });

  await changeSettings(() => ({ tg_enabled: true }));

  const record = await stored(account);
  expect(record).toMatchObject({ tg_enabled: true, utm_source: 'elsewhere', active_group_id: '4' });
  expect(record.groups).toMatchObject([
    { group_id: '2', comment_guard: { enabled: true } },
    { group_id: '4' },
    { group_id: '1', community_token: 'key', bot: savedBot },
  ]);
  expect(shown()).toEqual(record);
});

test('saves at the same moment, here and on another device, all stay', async () => {
  const { account } = await openSettings({ groups: [group('1'), group('2')] });
  // The other device reads before this one saves, and writes right after.
  await account.fault({ method: 'POST', path: '/settings', replyDelay: 500 });
  const old = await stored(account);

  const saves = [
    saveSettings(withGroup('1', { community_token: 'key' })),
    saveSettings(withGroup('3')),
    changeSettings(() => ({ tg_enabled: true })),
  ];
  await waitFor(async () => expect(JSON.stringify(await stored(account))).toContain('"key"'));
  const body = buildSettingsPayload(withGroup('2', { bot })(formFromServer(old)), old);
  await account.request('POST', '/settings', body);
  await Promise.all(saves);

  const record = await stored(account);
  expect(record.tg_enabled).toBe(true);
  expect(record.groups.find(({ group_id }) => group_id === '1')?.community_token).toBe('key');
  expect(record.groups.find(({ group_id }) => group_id === '2')?.bot).toEqual(savedBot);
  expect(record.groups).toHaveLength(3);
});

test('another device that writes an old copy right after a save takes nothing back', async () => {
  const { account, shown } = await openSettings({ groups: [group('1'), group('2')] });
  const old = await stored(account);
  await saveSettings(({ groups, ...form }) => ({
    ...form,
    groups: groups.filter(({ group_id }) => group_id !== '1'),
    utmSource: 'typed',
  }));
  const body = buildSettingsPayload(withGroup('2', { bot })(formFromServer(old)), old);
  await account.request('POST', '/settings', body);

  const both = { utm_source: 'typed', groups: [{ group_id: '2', bot: savedBot }] };
  await waitFor(() => expect(shown()).toMatchObject(both));
  expect(await stored(account)).toMatchObject(both);
});

test('a change that another device keeps taking back is saved again from the toast', async () => {
  const { account } = await openSettings({ utm_source: 'old' });
  const toasts: Toast[] = [];
  onToast((toast) => toasts.push(toast));
  await saveSettings((form) => ({ ...form, utmSource: 'typed' }));
  await account.request('POST', '/settings', { utm_source: 'old' });
  await account.fault({ method: 'POST', path: '/settings', status: 403, body: { detail: 'Нет' } });
  await waitFor(() => expect(toasts).toHaveLength(1), { timeout: 4000 });
  toasts[0]?.action?.onPress();
  await waitFor(async () => expect((await stored(account)).utm_source).toBe('typed'));
});

test('what a screen saves shows at once, on top of nothing older, and is taken back when it is refused', async () => {
  const { account, shown } = await openSettings({ groups: [group('1')] });
  const { result } = await renderHook(() => useSaveSettings(), { wrapper: inCache });
  const save = (fields: Partial<Settings>) =>
    result.current.mutateAsync({ ...(shown() as Settings), ...fields });
  await saveElsewhere(account, (form) => ({ ...form, utmSource: 'elsewhere' }));

  await account.fault({ method: 'POST', path: '/settings', delay: 500 });
  const saved = save({ notify_errors: false });
  await waitFor(() => expect(shown()?.notify_errors).toBe(false));
  expect((await stored(account)).notify_errors).toBe(true);
  expect(await saved).toMatchObject({ notify_errors: false, utm_source: 'elsewhere' });

  await account.fault({ method: 'POST', path: '/settings', delay: 500, status: 403 });
  const refused = expect(save({ notify_errors: true })).rejects.toThrow('403');
  await waitFor(() => expect(shown()?.notify_errors).toBe(true));
  await refused;
  expect(shown()?.notify_errors).toBe(false);
});

test('after a lost reply the wanted value stays on screen until the service itself tells', async () => {
  const { account, shown } = await openSettings({ groups: [group('1')] });
  const { result } = await renderHook(() => useSaveSettings(), { wrapper: inCache });
  const reload = () => getSessionCache().queryClient.refetchQueries({ queryKey: ['settings'] });

  await account.fault(
    { method: 'POST', path: '/settings', lost: 'reply' },
    { method: 'GET', path: '/settings', skip: 1, lost: 'request', times: 99 },
  );
  const save = result.current.mutateAsync(() => ({ tg_enabled: true }));
  await expect(fastForward(save)).rejects.toThrow();
  await reload();
  expect(shown()).toMatchObject({ tg_enabled: true, isUnconfirmed: true });

  // Another device has switched it off again.
  await account.clearFaults();
  const record = await stored(account);
  await account.request('POST', '/settings', { ...record, tg_enabled: false });
  await reload();
  expect(shown()?.tg_enabled).toBe(false);
  expect(shown()).not.toHaveProperty('isUnconfirmed');
});

test('a switch stays as it was pressed while readings and an earlier save arrive', async () => {
  const { account, shown } = await openSettings({ groups: [group('1')] });
  const { queryClient } = getSessionCache();
  const { result } = await renderHook(() => useSaveSettings(), { wrapper: inCache });
  await account.fault({ method: 'POST', path: '/settings', held: 'request' });
  const saves = [result.current.mutateAsync(() => ({ notify_errors: false }))];
  await waitFor(() => expect(shown()?.notify_errors).toBe(false));
  saves.push(result.current.mutateAsync(() => ({ tg_enabled: true })));
  await waitFor(() => expect(shown()?.tg_enabled).toBe(true));
  const seen = new Set<string>();
  const stop = queryClient
    .getQueryCache()
    .subscribe(() => seen.add(`${shown()?.notify_errors} ${shown()?.tg_enabled}`));
  await queryClient.refetchQueries({ queryKey: ['settings'] });
  await account.fault({ method: 'GET', path: '/settings', lost: 'request' });
  await queryClient.refetchQueries({ queryKey: ['settings'] });
  await account.letGo();
  await Promise.all(saves);
  stop();
  expect([...seen]).toEqual(['false true']);
});

test('a bot of another version goes back as it came', async () => {
  const older = { version: 1, greeting: 'Привет' };
  const { account } = await openSettings({ groups: [group('1', { bot: older })] });
  const before = await stored(account);
  expect(before.groups[0]?.bot).toMatchObject(older);

  await saveSettings(withGroup('2'));

  const { groups } = await stored(account);
  expect(groups.map((each) => each.bot)).toEqual([before.groups[0]?.bot, null]);
});

test.each<[string, () => Promise<unknown>]>([
  ['of a community', () => saveSettings(withGroup('1', { community_token: 'new-key' }))],
  ['of AI', () => changeSettings(() => ({ ai_api_key_groq: 'new-key' }))],
  ['of Telegram', () => changeSettings(() => ({ tg_bot_token: 'new-key ' }))],
  ['of Telegram’s channels', () => changeSettings(() => ({ tg_api_hash: 'new-key' }))],
  ['of Narodmon', () => changeSettings(() => ({ narodmon_api_key: 'new-key' }))],
  ['of the ad registry', () => changeSettings(() => ({ ord_api_token: 'new-key' }))],
])(
  'a key %s leaves the clipboard once it is saved, not before and no later',
  async (_name, save) => {
    const { account } = await openSettings({ groups: [group('1')] });
    testDevice.clipboard = 'Ключ: new-key';
    await account.fault({ method: 'POST', path: '/settings', status: 422 });
    await expect(save()).rejects.toThrow();
    expect(testDevice.clipboard).not.toBe('');
    await save();
    await waitFor(() => expect(testDevice.clipboard).toBe(''));

    testDevice.clipboard = 'new-key';
    await changeSettings(() => ({ utm_source: 'vk' }));
    expect(testDevice.clipboard).toBe('new-key');
  },
);

test('a community is added once although the reply to its save was lost', async () => {
  const { account } = await openSettings({ groups: [] });
  await account.fault({ method: 'POST', path: '/settings', lost: 'reply' });
  await saveSettings(withGroup('1'));
  expect((await stored(account)).groups).toHaveLength(1);

  await account.fault({ method: 'POST', path: '/settings', status: 403 });
  await expect(saveSettings(withGroup('2'))).rejects.toThrow('403');
  expect(await account.log('POST', '/settings')).toHaveLength(2);
});

test('without the service the copy on the device stands in', async () => {
  const { account } = await openSettings({ vk_token: 'СЕКРЕТ', groups: [group('1')] });
  expect([...testDevice.plain.values()].join()).not.toContain('СЕКРЕТ');
  await account.fault({ path: '/settings', lost: 'request', times: 9 });
  getSessionCache().queryClient.clear();

  const { result } = await renderHook(() => useSettings(), { wrapper: inCache });

  await waitFor(() => expect(result.current.data?.groups).toHaveLength(1));
  expect(result.current.isError).toBe(false);
  await expect(saveSettings(withGroup('2'))).rejects.toThrow();
});

test('a late answer to an older request brings nothing old back', async () => {
  const { account, shown } = await openSettings({ groups: [group('1'), group('2')] });
  await account.request('PUT', '/settings/active-group', { group_id: '1' });
  await account.fault({ method: 'GET', path: '/settings', held: 'reply' });
  const late = refreshSettings();
  await waitFor(async () =>
    expect((await account.log('GET', '/settings')).at(-1)?.isRunning).toBe(true),
  );
  await account.request('PUT', '/settings/active-group', { group_id: '2' });
  await refreshSettings();
  await account.letGo();
  expect((await late).active_group_id).toBe('2');
  expect(shown()?.active_group_id).toBe('2');
});

test('disconnecting VK is undone neither by a save under way, nor by one that arrives after it', async () => {
  const { account } = await openSettings({ vk_token: 'ключ' });
  const old = await stored(account);
  await account.fault({ method: 'POST', path: '/settings', delay: 400 });
  const saving = changeSettings(() => ({ notify_errors: false }));
  await waitFor(async () => expect(await account.log('POST', '/settings')).toHaveLength(1));
  const isGone = async () => ((await refreshSettings()).vk_token ? undefined : true);
  const disconnecting = disconnectInSettings(async () => {
    await account.request('POST', '/vk-connect/vkid/disconnect');
    // Another device saves what it had read before.
    if (!isUndone)
      await account.request('POST', '/settings', buildSettingsPayload(formFromServer(old), old));
    isUndone = true;
    return true;
  }, isGone);
  let isUndone = false;
  await Promise.all([saving, disconnecting]);
  expect((await stored(account)).vk_token).toBe('');
});

test.each([
  ['a save', { method: 'POST', path: '/settings', held: 'request' }],
  ['its second check', undefined],
  ['the reply to that', { method: 'GET', path: '/settings', held: 'reply' }],
] as const)('disconnecting VK ends with the account while it waits for %s', async (_what, held) => {
  const { account } = await openSettings({ vk_token: 'ключ' });
  if (held) await account.fault(held);
  const saving = held?.method === 'POST' && changeSettings(() => ({})).catch(() => {});
  const findGone = async () => ((await refreshSettings()).vk_token ? undefined : true);
  const disconnecting = disconnectInSettings(async () => {
    await api.post('/vk-connect/vkid/disconnect');
    return true;
  }, findGone).then(() => 'done', isCancel);
  const { method, path } = held ?? { method: 'POST', path: '/vk-connect/vkid/disconnect' };
  await waitFor(async () =>
    expect((await account.log()).at(-1)).toMatchObject({ method, path, isRunning: Boolean(held) }),
  );

  const next = await signInTestAccount(service.url, {
    data: { settings: { vk_token: 'другой' } },
  });
  await account.letGo();
  await saving;
  // Otherwise its caller goes on, and signs the next account out.
  expect(await disconnecting).toBe(true);
  expect((await stored(next)).vk_token).toBe('другой');
});
