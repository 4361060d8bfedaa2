import { AxiosError, type AxiosResponse } from 'axios';
import { changeAccountSession } from '@/core/session/accountSession';
import type { PostCreate } from '@/records/posts/posts';
import {
  findPublication,
  PUBLISH_CHECK_WINDOW_MS,
  PUBLISH_STOPPED_TEXT,
  PUBLISH_UNKNOWN_TEXT,
  type PublishTransport,
  publishPost,
} from './publishPost';

const body = { text: 'Открываем летнюю веранду' } as PostCreate;
const post = { id: 'post-1' };

function failure(status?: number) {
  const response = status ? ({ status, data: {} } as AxiosResponse) : undefined;
  return new AxiosError(`failed with ${status ?? 'no reply'}`, undefined, undefined, {}, response);
}

/** Answers with the given statuses in turn (none: no reply), the last one for ever; time passes only while it sleeps. */
function transport(posted: number | undefined, outcomes: (number | undefined)[] = []) {
  const sent: string[] = [];
  let clock = 0;
  const answer = async (status: number | undefined) => {
    if (status && status < 300) return { status, data: post as never };
    throw failure(status);
  };
  const line: PublishTransport = {
    post: (sentBody) => {
      sent.push(`POST ${sentBody.client_request_id}`);
      return answer(posted);
    },
    get: (id) => {
      sent.push(`GET ${id}`);
      return answer(outcomes.length > 1 ? outcomes.shift() : outcomes[0]);
    },
    sleep: async (milliseconds) => {
      clock += milliseconds;
    },
    now: () => clock,
  };
  return { line, sent };
}

test.each([
  ['a plain success', 201, [], post, 0],
  ['a late outcome', 202, [202, 503, 200], post, 3],
  ['a lost reply, published all the same', undefined, [undefined, 200], post, 2],
  ['a lost reply, never received', undefined, [404], 'failed with no reply', 1],
  ['in progress, then unknown', 202, [404], PUBLISH_UNKNOWN_TEXT, 1],
  ['a refusal', 422, [], 'failed with 422', 0],
  ['a refused question', 500, [500, 403], PUBLISH_UNKNOWN_TEXT, 2],
  ['no outcome within three minutes', 202, [202], PUBLISH_UNKNOWN_TEXT, 36],
])('%s', async (_, posted, outcomes, result, questions) => {
  const { line, sent } = transport(posted, outcomes);
  const outcome = publishPost(body, line);
  if (typeof result === 'string') await expect(outcome).rejects.toThrow(result);
  else await expect(outcome).resolves.toMatchObject(result);
  expect(sent.filter((request) => request.startsWith('POST'))).toHaveLength(1);
  expect(sent).toHaveLength(1 + questions);
  expect(new Set(sent.map((request) => request.split(' ')[1])).size).toBe(1);
});

test('what was sent before a restart is waited for while the service works on it', async () => {
  expect(await findPublication('1', transport(201, [202, 202, 200]).line)).toMatchObject(post);
  expect(await findPublication('1', transport(201, [202, 404]).line)).toBeNull();
});

test('an app that was suspended while the service worked on it goes on asking', async () => {
  const { line } = transport(202, [202, undefined, 200]);
  // Android stops the timers of an app that isn't in front.
  const sleep = (milliseconds: number) => line.sleep(milliseconds + PUBLISH_CHECK_WINDOW_MS);
  await expect(publishPost(body, { ...line, sleep })).resolves.toMatchObject(post);
});

test('nothing is sent any more once the user has stopped the sending', async () => {
  const { line, sent } = transport(201);
  await expect(publishPost(body, line, AbortSignal.abort())).rejects.toThrow(PUBLISH_STOPPED_TEXT);
  expect(sent).toEqual([]);
});

test('once somebody else has signed in, nobody asks any more what became of a post', async () => {
  const { line, sent } = transport(202, [202]);
  const sleep = (milliseconds: number) => {
    changeAccountSession('next');
    return line.sleep(milliseconds);
  };
  await expect(publishPost(body, { ...line, sleep })).rejects.toThrow('Account session changed');
  expect(sent).toHaveLength(2);
});
