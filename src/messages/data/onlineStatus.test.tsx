/*
 * Checks that the online switch of a community ends in the state the user chose when replies are
 * late, lost or refused. Faults on the status and switch requests create these cases, and the
 * hooks' values are compared with what was sent to the service or what it reports afterwards. Each
 * test signs in its own account on the shared service.
 */
import { waitFor } from '@testing-library/react-native';
import { onToast } from '@/core/toast';
import { fastForward } from '@/testing/fastForward';
import { renderSignedIn } from '@/testing/renderSignedIn';
import { signInTestAccount } from '@/testing/testSignIn';
import { TOWN } from '../../../service/demo/communities';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { testService } from '../../../service/testing/testService';
import { useOnlineStatus, useOnlineSwitch, useToggleOnline } from './onlineStatus';

const service = testService();

test('a status asked for before the switch was pressed does not turn it back', async () => {
  const account = await signInTestAccount(service.url, { data: connectedAccount() });
  const path = `/vk/messages/online-status/${TOWN}`;
  await account.fault({ path, held: 'reply' });
  const { result } = await renderSignedIn(() => ({
    status: useOnlineStatus(String(TOWN)),
    toggle: useToggleOnline(),
  }));
  // The status request must have reached the service before the switch is pressed. Otherwise its
  // held reply would not be the older answer that this test needs.
  await waitFor(async () => expect(await account.log('GET', path)).toHaveLength(1));
  await result.current.toggle.mutateAsync({ groupId: String(TOWN), enable: true });
  await account.letGo();
  await waitFor(() => expect(result.current.status.isFetching).toBe(false));
  expect(result.current.status.data).toBe(true);
});

test('a switch flipped to and fro on a slow line ends as it was left', async () => {
  const account = await signInTestAccount(service.url, { data: connectedAccount() });
  const { result } = await renderSignedIn(() => useOnlineSwitch(String(TOWN), () => false));
  await waitFor(() => expect(result.current.isLoading).toBe(false));
  await account.fault({ method: 'POST', path: '/vk/messages/online', held: 'request' });
  // Neither press is awaited here, because the requests are held until `letGo`. The value has to
  // follow each press before the service has answered.
  const on = result.current.toggle(true);
  await waitFor(() => expect(result.current.value).toBe(true));
  const off = result.current.toggle(false);
  await waitFor(() => expect(result.current.value).toBe(false));
  await account.letGo();
  await Promise.all([on, off]);
  expect(result.current.value).toBe(false);
  // Asks the service itself, since the hook's value alone would not show in which order the two
  // changes took effect.
  expect(await account.request('GET', `/vk/messages/online-status/${TOWN}`)).toEqual({
    online: false,
  });
});

test('a switch whose reply was lost is not told as failed, for another press would turn it back', async () => {
  const account = await signInTestAccount(service.url, { data: connectedAccount() });
  const { result } = await renderSignedIn(useToggleOnline);
  await account.fault({ method: 'POST', path: '/vk/messages/online', lost: 'reply' });
  const change = { groupId: String(TOWN), enable: true };
  // The mutation has to resolve although no reply to the POST came through. A rejection would tell
  // the user to press again.
  await expect(result.current.mutateAsync(change)).resolves.toBe(true);
});

test('while nobody knows what became of the switch, pressing it again asks for the same', async () => {
  const told: string[] = [];
  onToast(
    ({ message }) => told.push(message),
    (message) => told.push(`gone: ${message}`),
  );
  const account = await signInTestAccount(service.url, { data: connectedAccount() });
  const path = `/vk/messages/online-status/${TOWN}`;
  const { result } = await renderSignedIn(() => useOnlineSwitch(String(TOWN), () => false));
  await waitFor(() => expect(result.current.isLoading).toBe(false));
  await account.fault({ method: 'POST', path: '/vk/messages/online', lost: 'reply' });
  // The status requests fail as well, so the outcome of the lost reply cannot be looked up. The
  // high count keeps repeated attempts failing until the faults are cleared.
  await account.fault({ path, lost: 'request', times: 99 });
  const pressTwice = async () => {
    await result.current.toggle(true);
    expect(result.current.value).toBe(true);
    await account.fault({ method: 'POST', path: '/vk/messages/online', status: 503 });
    await result.current.toggle(false);
    // The press asked for false, yet the last POST carries true: while the first change is
    // unresolved, its request is repeated instead of the opposite one being sent.
    expect((await account.log('POST')).at(-1)?.body).toMatchObject({ enable: true });
    await account.clearFaults();
    // The message goes once the service says that it is done.
    while (!told.at(-1)?.startsWith('gone: ')) await new Promise(setImmediate);
  };
  // The helper wraps both presses and the wait for the message to go, so the next press starts
  // only once the outcome is known.
  await fastForward(pressTwice());
  // Now that the first change is settled, the same press does switch the status off, as the
  // service confirms below.
  await result.current.toggle(false);
  expect(await account.request('GET', path)).toEqual({ online: false });
});
