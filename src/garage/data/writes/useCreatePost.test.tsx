import { extractErrorMessage } from '@/core/errors/errorTexts';
import { generateUuidv7 } from '@/records/idsAndTimes';
import { community, renderGarage } from '@/testing/testGarage';
import { signInTestAccount } from '@/testing/testSignIn';
import { connectedAccount } from '../../../../service/demo/connectedAccount';
import type { TestAccount } from '../../../../service/testing/testAccount';
import { testService } from '../../../../service/testing/testService';
import { PUBLISH_CHECK_INTERVAL_MS, PUBLISH_UNKNOWN_TEXT } from './publishPost';
import { useCreatePost } from './useCreatePost';

const service = testService();

/** The pauses between two questions about the outcome pass in no time. */
function skipPauses() {
  const [wait, now] = [setTimeout, Date.now];
  let skipped = 0;
  jest.spyOn(Date, 'now').mockImplementation(() => now() + skipped);
  jest.spyOn(globalThis, 'setTimeout').mockImplementation(((run: () => void, delay: number) => {
    if (delay !== PUBLISH_CHECK_INTERVAL_MS) return wait(run, delay);
    skipped += delay;
    return wait(run, 0);
  }) as typeof setTimeout);
}
afterEach(() => jest.restoreAllMocks());

type Faults = Parameters<TestAccount['fault']>;
const send = { method: 'POST', path: '/posts' };
const ask = { method: 'GET', path: '/posts/by-request/*' };

test.each<[string, Faults, string | RegExp, number]>([
  ['the reply is lost', [{ ...send, lost: 'reply' }], 'published', 1],
  [
    'it takes a while',
    [
      { ...send, status: 202, acts: true },
      { ...ask, status: 202, times: 3 },
      { ...ask, status: 503 },
    ],
    'published',
    1,
  ],
  ['it never arrives', [{ ...send, lost: 'request' }], /^Нет связи с сервером/, 0],
  [
    'its end is never heard of',
    [
      { ...send, lost: 'reply' },
      { ...ask, status: 202, times: 36 },
    ],
    PUBLISH_UNKNOWN_TEXT,
    1,
  ],
  ['the service breaks down before it acts', [{ ...send, status: 500 }], /^Ошибка сервера/, 0],
  [
    'the service breaks down after it acted',
    [{ ...send, status: 500, acts: true }],
    'published',
    1,
  ],
])('%s: the user hears the truth, and one post is out in the end', async (_, faults, told, out) => {
  const account = await signInTestAccount(service.url, { data: connectedAccount() });
  const { result, cache } = await renderGarage(() => useCreatePost());
  const body = {
    text: 'Открываем летнюю веранду',
    channels: [{ type: 'portal' as const, target_id: community }],
    client_request_id: generateUuidv7(),
  };
  const publish = () =>
    result.current.mutateAsync(body).then(() => 'published', extractErrorMessage);
  const posts = async () => (await account.garage()).length;

  await account.fault(...faults);
  skipPauses();
  const heard = await publish();
  expect(heard).toEqual(typeof told === 'string' ? told : expect.stringMatching(told));
  expect(await posts()).toBe(out);
  if (heard === 'published') return;
  expect(cache.getQueryData(['posts'])).toBeUndefined();
  expect(await publish()).toBe('published');
  expect(await posts()).toBe(1);
});
