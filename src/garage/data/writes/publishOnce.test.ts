import { AxiosError, type AxiosResponse } from 'axios';
import { isOutcomeUnknown } from '@/core/api/writeOutcome';
import type { PostCreate } from '@/records/posts/posts';
import { publishOnce } from './publishOnce';

const failure = (status: number, method: string) =>
  new AxiosError(`${status}`, undefined, { method } as never, {}, {
    status,
    data: {},
  } as AxiosResponse);

/** Two presses for one post, whose ids the device remembers. Returns what has become of the second. */
async function pressTwice(found: string | null | Error, reply: string | Error) {
  const sent: unknown[] = [];
  let remembered: string | undefined;
  const press = (answer: string | Error) => {
    // Read before store overwrites it. A refused repetition must go back to this id and not to
    // none, because the earlier request may still arrive.
    const earlierId = remembered;
    return publishOnce({
      earlierId,
      find: async () => (found instanceof Error ? Promise.reject(found) : found),
      buildBody: () => ({ text: 'Ярмарка' }) as PostCreate,
      store: async (id) => (remembered = id),
      restore: () => (remembered = earlierId),
      async createPost({ client_request_id }) {
        sent.push(client_request_id);
        if (answer instanceof Error) throw answer;
        return answer;
      },
    });
  };
  // Nothing is remembered yet, so find isn't called. A 502 doesn't count as a refusal, and the new
  // id stays for the second press.
  await press(failure(502, 'post')).catch(() => {});
  const outcome = await press(reply).catch((error) => error);
  return { sent, outcome, remembered };
}

test.each([
  ['is out: nothing more is sent', 'first', 'second', 'first', 1],
  ['is not there: it is repeated', null, 'second', 'second', 2],
  ['is not there, and its repetition is refused', null, failure(422, 'post'), expect.any(Error), 2],
])('a post whose reply was lost %s', async (_what, found, reply, expected, requests) => {
  const { sent, outcome, remembered } = await pressTwice(found, reply);
  expect(outcome).toEqual(expected);
  expect(sent).toHaveLength(requests);
  // Either of the two may still arrive, and must not become a second post.
  expect(new Set([...sent, remembered]).size).toBe(1);
});

test('while nobody can tell whether a post is out, nothing is sent, and its outcome counts as unknown', async () => {
  // The 403 belongs to the lookup and says nothing about the post, so it mustn't pass for a
  // refusal of it. The one request is that of the first press.
  const { sent, outcome } = await pressTwice(failure(403, 'get'), 'second');
  expect(sent).toHaveLength(1);
  expect(isOutcomeUnknown(outcome)).toBe(true);
});

test('a post that was refused is forgotten', async () => {
  let remembered: string | undefined;
  const publishing = publishOnce({
    earlierId: undefined,
    find: async () => null,
    buildBody: () => ({}) as PostCreate,
    store: async (id) => (remembered = id),
    // With no earlier request there is no id to go back to, so the refusal leaves nothing
    // remembered.
    restore: () => (remembered = undefined),
    createPost: () => Promise.reject(failure(422, 'post')),
  });
  await expect(publishing).rejects.toThrow();
  expect(remembered).toBeUndefined();
});
