import { waitFor } from '@testing-library/react-native';
import { Alert } from 'react-native';
import { api } from '@/core/api/api';
import type { Settings } from '@/records/settings/settings';
import { renderSignedIn } from '@/testing/renderSignedIn';
import { collectToasts } from '@/testing/testGarage';
import { signInTestAccount } from '@/testing/testSignIn';
import { KITCHEN, TOWN } from '../../../service/demo/communities';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { testService } from '../../../service/testing/testService';
import { SettingsFormProvider, useSettingsForm } from './SettingsFormProvider';

const service = testService();

test('notices about errors are off as long as their switch shows so, also when it can’t be saved', async () => {
  const account = await signInTestAccount(service.url, { data: connectedAccount() });
  const { result, cache } = await renderSignedIn(useSettingsForm, SettingsFormProvider);
  await waitFor(() => expect(result.current.ready).toBe(true));
  const toasts = collectToasts();
  await account.fault(
    { method: 'POST', path: '/settings', status: 403, body: { detail: 'Нет прав' } },
    { path: '/broken', status: 403, body: { detail: 'Сбой' }, times: 2 },
  );
  const fail = () =>
    cache.fetchQuery({ queryKey: ['broken'], queryFn: () => api.get('/broken') }).catch(() => {});

  result.current.setAndSave({ notifyErrors: false });
  await waitFor(() => expect(toasts).toEqual(['Нет прав']));
  await waitFor(() => expect(result.current.settings).toMatchObject({ notify_errors: true }));
  await fail();
  expect(testDevice.notices).toEqual([]);
  result.current.resetToSaved();
  await waitFor(() => expect(result.current.isChanged).toBe(false));
  await fail();
  expect(testDevice.notices).toMatchObject([{ body: 'Сбой' }]);
});

test('whoever switched something without a connection is not told to press the switch again', async () => {
  const account = await signInTestAccount(service.url, { data: connectedAccount() });
  const { result } = await renderSignedIn(useSettingsForm, SettingsFormProvider);
  await waitFor(() => expect(result.current.ready).toBe(true));
  const toasts = collectToasts();
  await account.fault({ path: '/settings', lost: 'request', times: 99 });
  result.current.setAndSave({ trashEnabled: false });
  await waitFor(() => expect(toasts).toEqual([expect.stringContaining('нажмите «Сохранить»')]));
  expect(result.current.isChanged).toBe(true);
});

test('a community that another device has just changed is removed only when the user knows', async () => {
  const told = jest.spyOn(Alert, 'alert').mockImplementation(() => {});
  const account = await signInTestAccount(service.url, { data: connectedAccount() });
  const { result } = await renderSignedIn(useSettingsForm, SettingsFormProvider);
  await waitFor(() => expect(result.current.ready).toBe(true));
  const toasts = collectToasts();
  const readGroups = async () => (await account.request<Settings>('GET', '/settings')).groups;
  const rules = `/vk/comment-guard/${TOWN}/config`;
  const { config } = await account.request<{ config: object }>('GET', rules);
  await account.request('PUT', rules, { ...config, flood: true });

  const remove = async () => {
    for (const id of [TOWN, KITCHEN]) result.current.removeGroup(String(id));
    result.current.save();
    await waitFor(() => expect(toasts.pop()).toBe('Настройки сохранены'));
    return (await readGroups()).map(({ group_id }) => Number(group_id));
  };
  const left = await remove();
  expect(left).toContain(TOWN);
  expect(left).not.toContain(KITCHEN);
  expect(told.mock.calls.map(([title]) => title)).toEqual(['«Город у моря» пока в Razude']);
  expect(await remove()).not.toContain(TOWN);
});
