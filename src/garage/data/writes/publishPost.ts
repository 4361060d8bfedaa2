import { isCancel } from 'axios';
import { api } from '@/core/api/api';
import { validateReply } from '@/core/api/validateReply';
import { clientErrorStatus, isOutcomeUnknown, isTemporaryFailure } from '@/core/api/writeOutcome';
import { OutcomeError } from '@/core/errors/tellError';
import { assertAccountSession, captureAccountSession } from '@/core/session/accountSession';
import { generateUuidv7 } from '@/records/idsAndTimes';
import { readPost } from '@/records/posts/postReader';
import type { Post, PostCreate } from '@/records/posts/posts';
import { setPublication } from './publications';

export const PUBLISH_REQUEST_TIMEOUT = 120_000;
export const PUBLISH_CHECK_INTERVAL_MS = 5_000;
export const PUBLISH_CHECK_WINDOW_MS = 180_000;
export const PUBLISH_UNKNOWN_TEXT =
  'Не удалось узнать, вышел ли пост. Проверьте Гараж, прежде чем публиковать ещё раз.';

type Reply = { status: number; data: unknown };

export type PublishTransport = {
  post(body: PostCreate): Promise<Reply>;
  get(requestId: string): Promise<Reply>;
  sleep(milliseconds: number): Promise<void>;
  now(): number;
};

const serviceTransport: PublishTransport = {
  post: (body) => api.post('/posts', body, { timeout: PUBLISH_REQUEST_TIMEOUT }),
  get: (requestId) =>
    api.get(`/posts/by-request/${requestId}`, {
      validateStatus: (status) => status === 200 || status === 202,
    }),
  sleep: (milliseconds) => new Promise((resolve) => setTimeout(resolve, milliseconds)),
  now: () => Date.now(),
};

/**
 * Publishes idempotently: after a lost or late reply it polls the outcome by the id of the request instead
 * of sending again. That can take minutes; `usePublication`, given that id, says "checking" meanwhile. `signal` ends
 * the waiting, but can't call back what the service has received.
 */
export async function publishPost(
  body: PostCreate,
  transport: PublishTransport = serviceTransport,
  signal?: AbortSignal,
): Promise<Post> {
  if (signal?.aborted) throw new Error(PUBLISH_STOPPED_TEXT);
  const requestId = body.client_request_id || generateUuidv7();
  let unknownOutcomeError: unknown = new OutcomeError(PUBLISH_UNKNOWN_TEXT);
  try {
    const reply = await untilStopped(
      transport.post({ ...body, client_request_id: requestId }),
      signal,
    );
    if (reply.status !== 202) return validateReply(reply.data, readPost);
  } catch (error) {
    if (!isOutcomeUnknown(error)) throw error;
    unknownOutcomeError = error;
    setPublication(requestId, 'checking');
  }
  const post = await waitForOutcome(requestId, transport, PUBLISH_CHECK_INTERVAL_MS, signal);
  if (!post) throw unknownOutcomeError;
  return post;
}

export const PUBLISH_STOPPED_TEXT =
  'Остановлено. Отправьте ещё раз, когда будет связь: второго такого поста не появится';

function untilStopped<T>(work: Promise<T>, signal: AbortSignal | undefined): Promise<T> {
  if (!signal) return work;
  const stopped = new Promise<never>((_, reject) => {
    const stop = () => reject(new Error(PUBLISH_STOPPED_TEXT));
    if (signal.aborted) stop();
    signal.addEventListener('abort', stop);
  });
  return Promise.race([work, stopped]);
}

/**
 * The outcome of a request that was sent before the app was closed; null when the service has no such publication, so
 * that sending it again under the same id is safe. While the service still works on it, this waits as long as
 * `publishPost` would have. So it does without a connection, if given `patience`, until its signal.
 */
export async function findPublication(
  requestId: string,
  transport: PublishTransport = serviceTransport,
  patience?: { signal: AbortSignal | undefined },
): Promise<Post | null> {
  try {
    const reply = await untilStopped(transport.get(requestId), patience?.signal);
    if (reply.status === 200) return validateReply(reply.data, readPost);
  } catch (error) {
    if (clientErrorStatus(error) === 404) return null;
    if (!patience || !isTemporaryFailure(error)) throw error;
  }
  setPublication(requestId, 'checking');
  // By now the service is often through, and the user waits to go on.
  return waitForOutcome(requestId, transport, 1000, patience?.signal);
}

const waitForOutcome: typeof pollOutcome = (requestId, transport, pauseMs, signal) =>
  untilStopped(pollOutcome(requestId, transport, pauseMs, signal), signal).finally(() =>
    setPublication(requestId, undefined),
  );

/** Null when the service has no such publication. The pauses grow from `pauseMs` to the usual interval. */
async function pollOutcome(
  requestId: string,
  transport: PublishTransport,
  pauseMs: number,
  signal?: AbortSignal,
): Promise<Post | null> {
  const session = captureAccountSession();
  let deadline = transport.now() + PUBLISH_CHECK_WINDOW_MS;
  let pause = pauseMs;
  while (transport.now() < deadline && !signal?.aborted) {
    try {
      const reply = await transport.get(requestId);
      if (reply.status === 200) return validateReply(reply.data, readPost);
    } catch (error) {
      if (clientErrorStatus(error) === 404) return null;
      if (isCancel(error)) throw error;
      // That this question was refused says nothing about the publication.
      if (!isTemporaryFailure(error)) break;
    }
    const end = transport.now() + pause;
    await transport.sleep(pause);
    // Neither the question nor its answer concerns the next account.
    assertAccountSession(session);
    // While the app isn't in front Android suspends it, and afterwards the connection is back only a moment later.
    deadline += transport.now() - end;
    pause = Math.min(pause * 2, PUBLISH_CHECK_INTERVAL_MS);
  }
  throw new OutcomeError(PUBLISH_UNKNOWN_TEXT);
}
