import type { QueryKey } from '@tanstack/react-query';
import { leaveOutcomeOpen, verifyWrite, wasRefused } from './writeOutcome';

/** The requests sent so far to create one record. */
export type Attempts<Body> = {
  sent: Body[];
  /** Ids of the records that existed before the first request. */
  known: string[];
  /** Read back from the device: the app has been restarted since. */
  isRestored?: boolean;
  /** See `getTemporaryId`. */
  shownId?: string;
};

/** How a record is recognised whose creation had no reply. */
export type Recognition<Body, Created> = {
  /** The list in which the record appears. */
  load: () => Promise<readonly Created[]>;
  isCreatedFrom: (record: Created, body: Body) => boolean;
};

/** The record that one of the attempts has created after all. */
export async function findCreated<Body, Created extends { id: string }>(
  { sent, known }: Attempts<Body>,
  { load, isCreatedFrom }: Recognition<Body, Created>,
): Promise<Created | undefined> {
  if (sent.length === 0) return undefined;
  return (await load()).find(
    (record) => !known.includes(record.id) && sent.some((body) => isCreatedFrom(record, body)),
  );
}

export const loadIds = async ({ load }: { load: () => Promise<readonly { id: string }[]> }) =>
  (await load()).map(({ id }) => id);

/** How records of one kind are created from a form, by `createIdempotently`. */
export type CreateConfig<Body, Created> = Recognition<Body, Created> & {
  /** The React Query key of their list. */
  listKey: QueryKey;
  /** True when `body` is a new record, not an edited version of the one that was sent. */
  isOtherRecord: (body: Body, sent: Body) => boolean;
  create: (body: Body) => Promise<Created>;
  change: (id: string, body: Body) => Promise<Created>;
};

/** A form's draft holds the attempts, and `flush` stores it on the device. */
export type NewRecord<Body> = {
  body: Body;
  attempts: Attempts<Body>;
  flush: () => Promise<void>;
};

export const restoreAttempts = <Body>(stored?: Attempts<Body>): Attempts<Body> => ({
  sent: [],
  known: [],
  ...stored,
  isRestored: true,
});

/**
 * Idempotent creation for a form, which can be changed before the next attempt. A request without a reply may have
 * created the record, so a retry first looks for it in the list, and updates it instead of creating a second one.
 */
export async function createIdempotently<Body, Created extends { id: string }>(
  { body, attempts, flush }: NewRecord<Body>,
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
  if (attempts.sent.length === 0) attempts.known = await loadIds(config);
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

const TEMPORARY = 'temp-';

/** The id under which a list shows the record until the service has given it one: the same for each attempt. */
export function getTemporaryId(attempts: Attempts<unknown>): string {
  attempts.shownId ??= `${TEMPORARY}${Date.now()}`;
  return attempts.shownId;
}

/** True until the service has given the record its id: before that it can't be edited or deleted. */
export const isBeingCreated = ({ id }: { id: string }) => id.startsWith(TEMPORARY);
