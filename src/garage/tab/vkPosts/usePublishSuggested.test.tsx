/*
 * Runs the hook against the test service for a suggestion that is published as a story only. The
 * cases cover what must not happen: removing the suggestion when nothing was stored, pointing to
 * the garage in vain, telling one account about another's story, and sending a story whose time
 * has passed. `openSuggestion` prepares the account and the hook, and `publishUnstored` adds the
 * checks for replies without a stored record.
 */
import { waitFor } from '@testing-library/react-native';
import { Alert } from 'react-native';
import { changeAccountSession } from '@/core/session/accountSession';
import { generateUuidv7 } from '@/records/idsAndTimes';
import type { QueuedVkPost } from '@/records/posts/vkQueue';
import { collectToasts, renderGarage } from '@/testing/testGarage';
import { signInTestAccount } from '@/testing/testSignIn';
import { connectedAccount } from '../../../../service/demo/connectedAccount';
import { demoQueue } from '../../../../service/demo/garage';
import { testService } from '../../../../service/testing/testService';
import { usePublishSuggested } from './usePublishSuggested';

const service = testService();

/**
 * Signs in an account whose VK queue holds a single suggestion, then makes the service answer
 * `/posts` with a 201 made of an id and `reply`. The returned `publish` takes Unix seconds, or
 * nothing for at once.
 */
async function openSuggestion(reply: object) {
  const post = demoQueue().find(({ source }) => source === 'suggested') as QueuedVkPost;
  const account = await signInTestAccount(service.url, {
    data: { ...connectedAccount(), vkQueue: [post] },
  });
  const onDone = jest.fn();
  const { result } = await renderGarage(() => usePublishSuggested(post, onDone));
  const toasts = collectToasts();
  const body = { id: '018f0000-0000-7000-8000-000000000001', ...reply };
  await account.fault({ path: '/posts', status: 201, body });
  const publish = (publish_date?: number) =>
    result.current.publish({
      publish_date,
      signed: false,
      story: { story_enabled: true, story_only: true } as never,
      content: { text: post.text, attachments: [] },
    });
  return { account, onDone, toasts, publish };
}

/**
 * After a reply without garage items the suggestion must still be listed at VK and the editor must
 * not have been told to close.
 */
async function publishUnstored(reply: object, publish_date?: number) {
  const { account, onDone, toasts, publish } = await openSuggestion(reply);
  await publish(publish_date);
  expect(await account.request('GET', '/vk/suggested')).toHaveLength(1);
  expect(onDone).not.toHaveBeenCalled();
  return toasts;
}

test('a suggestion stays at VK when the service has not kept the story planned from it', async () => {
  // In whole Unix seconds, as `publish_date` is.
  const inAnHour = Math.floor(Date.now() / 1000) + 3600;
  const toasts = await publishUnstored({ publish_errors: ['Нет места'] }, inAnHour);
  expect(toasts).toEqual(['История не запланирована. Нет места']);
});

test('a refused story that the service has not kept is not said to wait in the garage', async () => {
  const alert = jest.spyOn(Alert, 'alert').mockImplementation();
  await publishUnstored({ stories: [{ ok: false, error: 'Нет прав' }] });
  // The single button shows that opening the garage is not offered, since there is no record to
  // repeat the story from.
  expect(alert.mock.calls).toEqual([
    [
      'История не вышла',
      'Нет прав',
      [expect.objectContaining({ text: 'Закрыть' })],
      expect.anything(),
    ],
  ]);
});

test('a story whose suggestion is still being removed when the account changes says nothing to the next one', async () => {
  const { account, onDone, toasts, publish } = await openSuggestion({ stories: [{ ok: true }] });
  await account.fault({ method: 'DELETE', path: '/vk/*', delay: 200 });
  const published = publish();
  // The hook calls `onDone` before it removes the suggestion. Waiting for it puts the change of
  // account within the 200 ms for which the DELETE is delayed.
  await waitFor(() => expect(onDone).toHaveBeenCalled());
  changeAccountSession(generateUuidv7());
  await published;
  expect(toasts).toEqual([]);
});

test('a story whose time passes while its earlier attempt is looked for is not sent', async () => {
  const { account, toasts, publish } = await openSuggestion({});
  // The canned reply has to go first, so that the next POST gets lost and leaves an attempt whose
  // outcome is unknown.
  await account.clearFaults();
  await account.fault({ method: 'POST', path: '/posts', lost: 'request' });
  await publish(Math.floor(Date.now() / 1000) + 3600);
  await account.fault({ method: 'GET', path: '/posts/*', held: 'request' });
  // Rounding down leaves between one and two seconds: enough to pass the check at the start of
  // `publish`, and over by the time the held search is let go.
  const soon = Math.floor(Date.now() / 1000) + 2;
  const published = publish(soon);
  await waitFor(() => expect(Date.now() / 1000).toBeGreaterThan(soon + 1));
  await account.letGo();
  await published;
  expect(toasts.at(-1)).toMatch('Это время уже прошло');
  // The one POST is the lost first attempt; the second try ended before sending.
  expect(await account.log('POST', '/posts')).toHaveLength(1);
});
