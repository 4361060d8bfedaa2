/*
 * Runs the hook of the settings form against a test service and checks what the user is told when
 * a save is refused, the connection is lost, another device has changed something or old edits
 * come back. Each test signs in an account, renders the hook inside its provider and waits for
 * `ready`, before which there is nothing to change. Calls of `account.request` play the other
 * device or read the stored record. Toasts and mocked alerts show what the user would see.
 */
import { waitFor } from '@testing-library/react-native';
import { Alert } from 'react-native';
import { api } from '@/core/api/api';
import { flushPendingSaves } from '@/core/session/autosaveTimer';
import type { Settings } from '@/records/settings/settings';
import { renderSignedIn } from '@/testing/renderSignedIn';
import { collectToasts } from '@/testing/testGarage';
import { signInTestAccount } from '@/testing/testSignIn';
import { KITCHEN, TOWN } from '../../../service/demo/communities';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { passTime } from '../../../service/testing/passTime';
import { testService } from '../../../service/testing/testService';
import { SettingsFormProvider, useSettingsForm } from './SettingsFormProvider';

const service = testService();

test('notices about errors are off as long as their switch shows so, also when it can’t be saved', async () => {
  const account = await signInTestAccount(service.url, { data: connectedAccount() });
  const { result, cache } = await renderSignedIn(useSettingsForm, SettingsFormProvider);
  await waitFor(() => expect(result.current.ready).toBe(true));
  const toasts = collectToasts();
  // The fault of `/broken` is set for two times because `fail` runs twice: with the switch off and
  // after the reset.
  await account.fault(
    { method: 'POST', path: '/settings', status: 403, body: { detail: 'Нет прав' } },
    { path: '/broken', status: 403, body: { detail: 'Сбой' }, times: 2 },
  );
  // The rejection is swallowed, since the test looks only at the notice that the failure leaves.
  const fail = () =>
    cache.fetchQuery({ queryKey: ['broken'], queryFn: () => api.get('/broken') }).catch(() => {});

  result.current.setAndSave({ notifyErrors: false });
  await waitFor(() => expect(toasts).toEqual(['Нет прав']));
  // The refused save leaves true in the stored record while the form still shows false. The next
  // failure must follow the form and give no notice.
  await waitFor(() => expect(result.current.settings).toMatchObject({ notify_errors: true }));
  await fail();
  expect(testDevice.notices).toEqual([]);
  // Dropping the edit returns the switch to true, so the same failure now does leave a notice.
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
  // With 99 times, repeated attempts are lost as well.
  await account.fault({ path: '/settings', lost: 'request', times: 99 });
  result.current.setAndSave({ trashEnabled: false });
  await waitFor(() => expect(toasts).toEqual([expect.stringContaining('нажмите «Сохранить»')]));
  // The edit has to stay in the form, or «Сохранить» would have nothing to send.
  expect(result.current.isChanged).toBe(true);
});

test('a community that another device has just changed is removed only when the user knows', async () => {
  // Presses the first button of each alert at once, so that a save which waits for an answer can
  // go on.
  const told = jest
    .spyOn(Alert, 'alert')
    .mockImplementation((_title, _message, buttons) => buttons?.[0]?.onPress?.());
  const account = await signInTestAccount(service.url, { data: connectedAccount() });
  const { result } = await renderSignedIn(useSettingsForm, SettingsFormProvider);
  await waitFor(() => expect(result.current.ready).toBe(true));
  const toasts = collectToasts();
  const readGroups = async () => (await account.request<Settings>('GET', '/settings')).groups;
  const rules = `/vk/comment-guard/${TOWN}/config`;
  const { config } = await account.request<{ config: object }>('GET', rules);
  // Changes the moderator's rules of TOWN past the form, which was loaded before. KITCHEN stays as
  // the form knows it, so the two removals below can end differently.
  await account.request('PUT', rules, { ...config, flood: true });

  // `pop` takes the toast away, so the second call waits for the toast of its own save and not for
  // the first one's.
  const remove = async () => {
    for (const id of [TOWN, KITCHEN]) result.current.removeGroup(String(id));
    result.current.save();
    await waitFor(() => expect(toasts.pop()).toBe('Настройки сохранены'));
    return (await readGroups()).map(({ group_id }) => Number(group_id));
  };
  const left = await remove();
  expect(left).toContain(TOWN);
  expect(left).not.toContain(KITCHEN);
  expect(told.mock.calls.map(([title]) => title)).toEqual(['Не удалено: «Город у моря»']);
  // The same removal goes through the second time, as the alert has told the user of the change by
  // now.
  expect(await remove()).not.toContain(TOWN);
});

test('edits of weeks ago are named when they come back, and replace nothing newer without a question', async () => {
  const account = await signInTestAccount(service.url, { data: connectedAccount() });
  const open = async () => {
    const { result, unmount } = await renderSignedIn(useSettingsForm, SettingsFormProvider);
    await waitFor(() => expect(result.current.ready).toBe(true));
    // The flush comes after the unmount, so that the edits are stored before the next `open` looks
    // for them.
    return { settings: result, close: () => unmount().then(flushPendingSaves) };
  };
  const first = await open();
  // Another device will change only the first of these two fields, which lets the test tell a
  // conflict from a plain unsaved edit.
  first.settings.current.setFields({ utmSource: 'старая', utmMedium: 'моя' });
  await first.close();
  const stored = () => account.request<Settings>('GET', '/settings');
  await account.request('POST', '/settings', { ...(await stored()), utm_source: 'новая' });

  await account.hideClock();
  // 35 days in milliseconds: 35 × 24 × 3,600,000.
  passTime(35 * 24 * 3600_000);
  const toasts = collectToasts();
  const second = await open();
  await waitFor(() =>
    expect(toasts).toEqual([expect.stringMatching(/: Публикация → utm_source, .*utm_medium$/)]),
  );
  await waitFor(() => expect(second.settings.current.settings?.utm_source).toBe('новая'));
  await second.close();

  // The second session was closed without a save, so the same edits come back once more.
  const { settings } = await open();
  const asked = jest.spyOn(Alert, 'alert');
  // The order matters: «Отмена» must leave 'новая' in the record and the edit in the form, so that
  // «Заменить» can then store 'старая' from that same edit.
  for (const [answer, utm_source] of [
    ['Отмена', 'новая'],
    ['Заменить', 'старая'],
  ]) {
    // Forgets the alert of the turn before, since one call is expected in each turn.
    asked.mockClear();
    asked.mockImplementation((_title, _message, buttons) =>
      buttons?.find(({ text }) => text === answer)?.onPress?.(),
    );
    settings.current.save();
    await waitFor(() => expect(asked).toHaveBeenCalledTimes(1));
    // Only utm_source is named here: utm_medium differs through the user's own edit alone, so
    // there is nothing to ask about it.
    expect(asked.mock.calls[0]?.[1]).toMatch(/изменили: Публикация → utm_source\./);
    // Reading the record before the save has ended could miss a wrong write after «Отмена».
    await waitFor(() => expect(settings.current.isSaving).toBe(false));
    expect(await stored()).toMatchObject({ utm_source });
  }
  expect(await stored()).toMatchObject({ utm_medium: 'моя' });
});
