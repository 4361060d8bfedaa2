import { waitFor } from '@testing-library/react-native';
import { api } from '@/core/api/api';
import { renderSignedIn } from '@/testing/renderSignedIn';
import { collectToasts } from '@/testing/testGarage';
import { signInTestAccount } from '@/testing/testSignIn';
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
