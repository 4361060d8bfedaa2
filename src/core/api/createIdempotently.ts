import type { QueryKey } from '@tanstack/react-query';
import { leaveOutcomeOpen, verifyWrite, wasRefused } from './writeOutcome';

/** The requests sent so far to create one record. */
export type Attempts<Body> = {
  sent: Body[];
  /** Ids of the records that existed before the first request. */
  known: string[];
  /** Read back from the device: the app has been restarted since. */
  isRestored?: boolean;
};

/** How records of one kind are created, and recognised in their list. */
export type CreateConfig<Body, Created extends { id: string }> = {
  /** The React Query key of their list. */
  listKey: QueryKey;
  load: () => Promise<readonly Created[]>;
  isCreatedFrom: (record: Created, body: Body) => boolean;
  /** True when `body` is a new record, not an edited version of the one that was sent. */
  isOtherRecord: (body: Body, sent: Body) => boolean;
  create: (body: Body) => Promise<Created>;
  change: (id: string, body: Body) => Promise<Created>;
};

export const restoreAttempts = <Body>(stored?: Attempts<Body>): Attempts<Body> => ({
  sent: [],
  known: [],
  ...stored,
  isRestored: true,
});

const TEMPORARY = 'temp-';
const temporaryIds = new WeakMap<object, string>();

/** The id under which a list shows the record until the service has given it one: the same for each attempt. */
export function getTemporaryId(attempts: Attempts<unknown>): string {
  const id = temporaryIds.get(attempts) ?? `${TEMPORARY}${Date.now()}`;
  temporaryIds.set(attempts, id);
  return id;
}

/** True until the service has given the record its id: before that it can't be edited or deleted. */
export const isBeingCreated = ({ id }: { id: string }) => id.startsWith(TEMPORARY);

/** The record that one of the attempts has created after all. */
export async function findCreated<Body, Created extends { id: string }>(
  { sent, known }: Attempts<Body>,
  { load, isCreatedFrom }: Pick<CreateConfig<Body, Created>, 'load' | 'isCreatedFrom'>,
): Promise<Created | undefined> {
  if (sent.length === 0) return undefined;
  return (await load()).find(
    (record) => !known.includes(record.id) && sent.some((body) => isCreatedFrom(record, body)),
  );
}

/**
 * Idempotent creation for requests that have no idempotency key. A request without a reply may have created
 * the record, so a retry first looks for it in the list, and updates it instead of creating a second one.
 * `flush` stores the attempts on the device before each request, in case the app is killed meanwhile.
 */
export async function createIdempotently<Body, Created extends { id: string }>(
  body: Body,
  attempts: Attempts<Body>,
  flush: () => Promise<void>,
  config: CreateConfig<Body, Created>,
): Promise<Created> {
  // After a restart the user has typed another record into the form: the earlier one stays as it is.
  if (attempts.isRestored && attempts.sent.every((sent) => config.isOtherRecord(body, sent))) {
    attempts.sent = [];
  }
  attempts.isRestored = false;
  const existing = await findCreated(attempts, config).catch((error) => {
    leaveOutcomeOpen(error);
    throw error;
  });
  if (attempts.sent.length === 0) attempts.known = (await config.load()).map(({ id }) => id);
  attempts.sent.push(body);
  await flush();
  try {
    return await verifyWrite(
      existing ? config.change(existing.id, body) : config.create(body),
      () => findCreated({ ...attempts, sent: [body] }, config),
    );
  } catch (error) {
    if (wasRefused(error)) attempts.sent.pop();
    throw error;
  }
}
