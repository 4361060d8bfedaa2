import { Alert } from 'react-native';
import { getDraftKey } from '@/core/session/draftKeys';
import { setDeviceItem } from '@/platform/store/deviceStore';
import type { Story } from '@/records/posts/story';
import { fastForward } from '@/testing/fastForward';
import { collectToasts, community, garageItem, renderGarage } from '@/testing/testGarage';
import { signInTestAccount } from '@/testing/testSignIn';
import { KITCHEN } from '../../../../service/demo/communities';
import { connectedAccount } from '../../../../service/demo/connectedAccount';
import { testService } from '../../../../service/testing/testService';
import { usePublishStory } from './usePublishStory';

const service = testService();

const path = '/vk/story/upload';
const request = { group_id: community, photo_url: '/uploads/1.jpg', title: 'Ярмарка' };

async function publisher() {
  const account = await signInTestAccount(service.url, {
    data: { ...connectedAccount(), garage: [garageItem('Ярмарка')] },
  });
  const { result } = await renderGarage(usePublishStory);
  const stories = () => account.request<Story[]>('GET', '/vk/stories?days=2');
  return { account, publish: result.current.mutateAsync, stories, toasts: collectToasts() };
}

test.each([
  ['the reply is lost', { lost: 'reply' }],
  ['a gateway gives up', { status: 504, acts: true }],
  ['a web page answers', { status: 200, html: '<html></html>', acts: true }],
] as const)('a story by hand goes out once although %s', async (_what, fault) => {
  const { account, publish, stories, toasts } = await publisher();
  await account.fault({ method: 'POST', path, ...fault });
  const presses = [1, 2].map(() => publish({ owner: 'draft', request }));
  await Promise.allSettled(presses);
  expect(toasts).toEqual(['История опубликована']);
  expect(await stories()).toHaveLength(1);
});

test('without reception nothing is sent, and nothing is said to be uncertain', async () => {
  const { account, publish } = await publisher();
  await account.fault({ method: 'GET', path: '/vk/stories', times: 9, lost: 'request' });
  const alert = jest.spyOn(Alert, 'alert').mockImplementation(() => {});
  const post = { id: 'post', vk_post_id: '7' };
  await expect(publish({ owner: 'post', request, post })).rejects.toThrow();
  expect(alert.mock.calls.map(([title]) => title)).toEqual(['Ошибка']);
  alert.mockRestore();
  expect(await account.log('POST', path)).toHaveLength(0);
});

/** What the device keeps of a request that ran when the app was closed. */
const leaveMark = (owner: string, sent: unknown[], sentAt = Date.now()) =>
  setDeviceItem(
    getDraftKey('story_uploads'),
    JSON.stringify({ [`${owner}_${community}`]: { sent, known: [], sentAt } }),
  );

test('a story tried before the app was closed is not published again', async () => {
  const { account, publish, stories, toasts } = await publisher();
  await account.request('POST', path, request);
  await leaveMark('draft', [request.title], 0);
  const again = { owner: 'draft', request: { ...request, title: 'Другая' } };
  await account.fault({ method: 'GET', path: '/vk/stories', status: 500, times: 99 });
  const alert = jest.spyOn(Alert, 'alert').mockImplementation(() => {});
  await expect(fastForward(publish(again))).rejects.toThrow();
  expect(alert).toHaveBeenCalledTimes(1);
  await account.clearFaults();
  await publish(again);
  expect(toasts).toEqual(['История уже вышла']);
  expect(await stories()).toHaveLength(1);
});

test('a story that never arrived is not found in another community', async () => {
  const { account, publish, stories, toasts } = await publisher();
  const untitled = { ...request, title: '' };
  const elsewhere = { ...untitled, group_id: String(KITCHEN) };
  await account.request('POST', path, { ...elsewhere, photo_url: '/uploads/2.jpg' });
  await account.fault({ method: 'POST', path, lost: 'request' });
  jest.spyOn(Alert, 'alert').mockImplementation(() => {});
  // The outcome stays unknown because the stories can't be loaded after it.
  await account.fault({ method: 'GET', path: '/vk/stories', skip: 1, status: 403, body: {} });
  await expect(publish({ owner: 'draft', request: untitled })).rejects.toThrow();
  await publish({ owner: 'draft', request: elsewhere });
  expect(toasts).toEqual(['История опубликована']);
  expect(await stories()).toHaveLength(2);
});

test('a story that the service still makes for an app closed meanwhile is waited for', async () => {
  const { account, publish, stories, toasts } = await publisher();
  const items = await account.garage();
  const [post] = items;
  if (!post) throw new Error('No post');
  const upload = { ...request, garage_item_id: post.id };
  await leaveMark(post.id, []);
  await account.fault({ method: 'POST', path, delay: 500 });
  const before = account.request('POST', path, upload);
  await publish({ owner: post.id, request: upload, post });
  await before;
  expect(toasts).toEqual(['История уже вышла']);
  expect(await stories()).toHaveLength(1);
});
