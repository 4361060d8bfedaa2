import { api } from '@/core/api/api';
import { clientErrorStatus, isOutcomeUnknown } from '@/core/api/outcome';
import { validateReply } from '@/core/api/validateReply';
import { readPost } from '@/records/posts/postReader';
import type { Post, PostCreate } from '@/records/posts/posts';
import { generateUuidv7 } from '@/records/stamps';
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
 * Publishes once: when the reply is lost or late, asks for the outcome instead of sending again. That can
 * take minutes; `usePublication` tells it by the id of the request.
 */
export async function publishPost(
  body: PostCreate,
  transport: PublishTransport = serviceTransport,
): Promise<Post> {
  const requestId = body.client_request_id || generateUuidv7();
  let whenUnheardOf: unknown = new Error(PUBLISH_UNKNOWN_TEXT);
  try {
    const reply = await transport.post({ ...body, client_request_id: requestId });
    if (reply.status !== 202) return validateReply(reply.data, readPost);
  } catch (error) {
    if (!isOutcomeUnknown(error)) throw error;
    whenUnheardOf = error;
    setPublication(requestId, 'looking');
  }
  return findOutcome(requestId, whenUnheardOf, transport).finally(() =>
    setPublication(requestId, undefined),
  );
}

/** What became of a publication that the app did not see the end of; null when none arrived. */
export async function findPublication(requestId: string): Promise<Post | null> {
  try {
    const reply = await serviceTransport.get(requestId);
    if (reply.status === 200) return validateReply(reply.data, readPost);
  } catch (error) {
    if (clientErrorStatus(error) === 404) return null;
    throw error;
  }
  throw new Error(PUBLISH_UNKNOWN_TEXT);
}

async function findOutcome(
  requestId: string,
  whenUnheardOf: unknown,
  transport: PublishTransport,
): Promise<Post> {
  const deadline = transport.now() + PUBLISH_CHECK_WINDOW_MS;
  while (transport.now() < deadline) {
    try {
      const reply = await transport.get(requestId);
      if (reply.status === 200) return validateReply(reply.data, readPost);
    } catch (error) {
      if (clientErrorStatus(error) === 404) throw whenUnheardOf;
      if (!isOutcomeUnknown(error)) throw error;
    }
    await transport.sleep(PUBLISH_CHECK_INTERVAL_MS);
  }
  throw new Error(PUBLISH_UNKNOWN_TEXT);
}
