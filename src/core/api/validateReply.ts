import { AxiosError, type AxiosResponse } from 'axios';
import type { z } from 'zod';
import type { Page } from '@/records/base';
import { listReader, type RecordReader } from '@/records/recordReader';
import { logError } from '../errors/localLog';

/** Something else answered instead of the service, such as the sign-in page of a hotel's network. */
export const FOREIGN_REPLY = 'ERR_FOREIGN_REPLY';
/** The service answered, but its reply fails the validation. */
export const UNREADABLE_REPLY = 'ERR_UNREADABLE_REPLY';

/**
 * Throws when a reply can't be the service's, which sends JSON unless the request says `_isText`, and when the reply
 * to a write holds nothing, for that proves no success. The error has no `response`, so for a write it counts as an
 * unknown outcome.
 */
export function assertFromService({ config, data, status, headers, request }: AxiosResponse): void {
  const isRead = (config.method ?? 'get') === 'get' || config._isRead;
  if (!isRead && !config._anyReply && status !== 204 && isEmptyReply(data)) {
    throw new AxiosError('No proof of success', UNREADABLE_REPLY, config, request);
  }
  const isText = typeof data === 'string' && data !== '';
  const isEmpty = data === '' && status === 200 && (config.method ?? 'get') === 'get';
  const type = String(headers['content-type'] ?? '');
  const isWebPage = isText && /html/i.test(type);
  // A JSON string, such as "ok", is the service's.
  const isForeignText = isText && !config._isText && !/json/i.test(type);
  if (isWebPage || isEmpty || isForeignText) {
    throw new AxiosError('Not a reply of the service', FOREIGN_REPLY, config, request);
  }
}

const isEmptyReply = (data: unknown) =>
  data === '' ||
  data === null ||
  (typeof data === 'object' && !Array.isArray(data) && Object.keys(data).length === 0);

function createUnreadableError(what: string): AxiosError {
  logError(`Unreadable reply: ${what}`);
  return new AxiosError(`Unreadable reply: ${what}`, UNREADABLE_REPLY);
}

// Each reply is validated once, where it arrives:
//
//     queryFn: async () => validatePageReply((await api.get('/notes')).data, anyRecord<Note>),
//     mutationFn: async (id) => validateReply((await api.post(`/garage/${id}/send-now`)).data, readGarageItem),
//
// An invalid reply throws an error without a `response`: after a write its outcome counts as unknown.

/** A zod schema, or a hand-written reader where zod is too slow: for the app's start and for long lists. */
export type Shape<T> = RecordReader<T> | z.ZodType<T>;

const toReader = <T>(shape: Shape<T>): RecordReader<T> =>
  typeof shape === 'function' ? shape : (data) => shape.safeParse(data).data;

export function validateReply<T>(data: unknown, shape: Shape<T>): T {
  const record = toReader(shape)(data);
  if (record === undefined) throw createUnreadableError(describeType(data));
  return record;
}

export type ListOptions = {
  /** Behind the first page there is something to show, and an error would keep all pages from being refreshed. */
  isFirstPage?: boolean;
};

/**
 * The valid records of a list; invalid ones are left out and logged. Throws when none of them is valid: the list would
 * look empty.
 */
export function validateListReply<T>(
  data: unknown,
  shape: Shape<T>,
  { isFirstPage = true }: ListOptions = {},
): T[] {
  if (!Array.isArray(data)) throw createUnreadableError(`${describeType(data)} for a list`);
  const list = listReader(toReader(shape))(data);
  if (list.length < data.length) {
    logError(`${data.length - list.length} of ${data.length} records left out as unreadable`);
    if (isFirstPage && list.length === 0) throw createUnreadableError('no record');
  }
  return list;
}

/** Reads a list entry by entry where a shape is asked for: one bad record must not cost the others. */
export const listOf =
  <T>(shape: Shape<T>) =>
  (data: unknown): T[] =>
    validateListReply(data, shape);

export function validatePageReply<T>(
  data: unknown,
  shape: Shape<T>,
  options?: ListOptions,
): Page<T> {
  // Some lists come as a plain array, without pages.
  const page: Partial<Page<unknown>> = Array.isArray(data) ? { items: data } : (data ?? {});
  const items = validateListReply(page.items, shape, options);
  return { ...page, items, total: typeof page.total === 'number' ? page.total : items.length };
}

const describeType = (data: unknown) => (data === null ? 'null' : typeof data);
