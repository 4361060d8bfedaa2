import { waitFor } from '@testing-library/react-native';
import { createVkProxyApi } from '@/core/api/vkProxy';
import { queryClient } from '@/core/cache/sessionCache';
import { renderSignedIn } from '@/testing/renderSignedIn';
import { collectToasts } from '@/testing/testGarage';
import { signInTestAccount } from '@/testing/testSignIn';
import { TOWN } from '../../../service/demo/communities';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { testService } from '../../../service/testing/testService';
import { wallPost } from '../../../service/vk/wallRecords';
import { loadPinned } from './pinnedPost';
import { type PinForm, usePinForm } from './usePinForm';
import { usePinWrites } from './usePinWrites';

const service = testService();
const vk = createVkProxyApi('admin');
const groupId = String(TOWN);

async function openPin() {
  const posts = [wallPost({ id: 900, owner_id: -TOWN, text: 'Правила 25', is_pinned: 1 })];
  const account = await signInTestAccount(service.url, {
    data: { ...connectedAccount(), vk: { posts } },
  });
  const loaded = await loadPinned(queryClient, vk, groupId);
  const { result } = await renderSignedIn(() => {
    const form = usePinForm(groupId, loaded) as PinForm;
    return { form, ...usePinWrites({ vk, groupId, loaded, form }) };
  });
  await waitFor(() => expect(result.current.form).toBeDefined());
  return { account, result, toasts: collectToasts() };
}

test('a new pin is published without a notification to the subscribers', async () => {
  const { account, result, toasts } = await openPin();
  result.current.form.change({ text: 'Правила 26' });
  await result.current.replace();
  expect(toasts).toEqual(['Закреп обновлён']);
  const [request] = await account.log('POST', '/posts');
  expect(request?.body).toMatchObject({ text: 'Правила 26', mute_notifications: true });
});

test('a pin that VK refuses to delete stays, and is not called deleted', async () => {
  const { account, result, toasts } = await openPin();
  const refusal = { error: { error_code: 15, error_msg: 'Access denied' } };
  await account.fault({ path: '/vk/proxy', vk: 'wall.delete', status: 200, body: refusal });
  const onDeleted = jest.fn();
  await result.current.remove(onDeleted);
  expect(toasts).toEqual([expect.stringContaining('не хватает прав')]);
  expect(onDeleted).not.toHaveBeenCalled();
  expect(result.current.post?.id).toBe(900);
});

test('a renewal that the service refuses is not shown as chosen', async () => {
  const { account, result, toasts } = await openPin();
  await account.fault({
    method: 'POST',
    path: '/vk/pinned/config',
    status: 422,
    body: { detail: 'Слишком часто' },
  });
  await result.current.changeCycles({ republish_cycle_minutes: 30 });
  expect(toasts).toEqual(['Слишком часто']);
  await waitFor(() => expect(result.current.busy).toBeNull());
  expect(result.current.cycles.republish_cycle_minutes).toBe(0);
});
