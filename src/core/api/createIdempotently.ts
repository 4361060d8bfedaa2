import type { QueryKey } from '@tanstack/react-query';
import { clientErrorStatus, verifyWrite } from './outcome';

/** What was sent to make one record, and which there were before. */
export type Attempts<Body> = {
  sent: Body[];
  known: string[];
  /** The app has ended since. */
  isFromBefore?: boolean;
};

/** How records of one kind are made, and recognised. */
export type CreateConfig<Body, Made extends { id: string }> = {
  /** Of the cached list that shows them. */
  listKey: QueryKey;
  load: () => Promise<readonly Made[]>;
  isMadeOf: (record: Made, body: Body) => boolean;
  /** The user means another record, not a change of the same. */
  isOther: (body: Body, sent: Body) => boolean;
  create: (body: Body) => Promise<Made>;
  change: (id: string, body: Body) => Promise<Made>;
};

export const attemptsFrom = <Body>(kept?: Attempts<Body>): Attempts<Body> => ({
  sent: [],
  known: [],
  ...kept,
  isFromBefore: true,
});

/** The record that one of these attempts has made after all. */
export async function findMade<Body, Made extends { id: string }>(
  { sent, known }: Attempts<Body>,
  { load, isMadeOf }: CreateConfig<Body, Made>,
): Promise<Made | undefined> {
  if (sent.length === 0) return undefined;
  return (await load()).find(
    (record) => !known.includes(record.id) && sent.some((body) => isMadeOf(record, body)),
  );
}

/**
 * Makes the one record of a form that the service has no request id for. A request without a reply may have
 * made it, so the next press looks for that one first and has it take over what the form holds by then.
 * `secure` keeps the attempts before the request leaves, should the app end meanwhile.
 */
export async function createIdempotently<Body, Made extends { id: string }>(
  body: Body,
  attempts: Attempts<Body>,
  flush: () => Promise<void>,
  making: CreateConfig<Body, Made>,
): Promise<Made> {
  // Written over what was left from before: the earlier one stays.
  if (attempts.isFromBefore && attempts.sent.every((sent) => making.isOther(body, sent))) {
    attempts.sent = [];
  }
  attempts.isFromBefore = false;
  const made = await findMade(attempts, making);
  if (attempts.sent.length === 0) attempts.known = (await making.load()).map(({ id }) => id);
  attempts.sent.push(body);
  await flush();
  try {
    return await verifyWrite(made ? making.change(made.id, body) : making.create(body), () =>
      findMade({ ...attempts, sent: [body] }, making),
    );
  } catch (error) {
    if (clientErrorStatus(error) !== undefined) attempts.sent.pop();
    throw error;
  }
}
