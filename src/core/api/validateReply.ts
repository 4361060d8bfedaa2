import { AxiosError, type AxiosResponse } from 'axios';
import type { z } from 'zod';
import type { Page } from '@/records/base';
import { listOf, type RecordReader } from '@/records/recordReader';
import { logError } from '../errors/localLog';

/** Another page answered in the service's place, such as the one where a hotel's network asks to sign in. */
export const FOREIGN_REPLY = 'ERR_FOREIGN_REPLY';
/** The service answered, but not with the record that was asked for. */
export const UNREADABLE_REPLY = 'ERR_UNREADABLE_REPLY';

/**
 * Refuses a reply that can't be the service's: it speaks JSON, unless the request says
 * `responseType: 'text'`. The failure has no reply, so it proves nothing about what was done.
 */
export function assertFromService({ config, data, status, headers, request }: AxiosResponse): void {
  const isText = typeof data === 'string' && data !== '';
  const isEmpty = data === '' && status === 200 && (config.method ?? 'get') === 'get';
  const isAskedFor = config.responseType === 'text';
  const isWebPage = isText && /html/i.test(String(headers['content-type'] ?? ''));
  if (isWebPage || isEmpty || (isText && !isAskedFor)) {
    throw new AxiosError('Not a reply of the service', FOREIGN_REPLY, config, request);
  }
}

function unreadable(what: string): AxiosError {
  logError(`Unreadable reply: ${what}`);
  return new AxiosError(`Unreadable reply: ${what}`, UNREADABLE_REPLY);
}

// Each record is read once, where it arrives:
//
//     queryFn: async () => validatePageReply((await api.get('/notes')).data, anyRecord<Note>),
//     mutationFn: async (id) => validateReply((await api.post(`/garage/${id}/send-now`)).data, readGarageItem),
//
// A reply that holds no such thing fails without a reply: after a write nobody knows what was done.

/** A schema will do, but for what the app's start reads, and for records that come by the thousand. */
type Shape<T> = RecordReader<T> | z.ZodType<T>;

const readerOf = <T>(shape: Shape<T>): RecordReader<T> =>
  typeof shape === 'function' ? shape : (data) => shape.safeParse(data).data;

export function validateReply<T>(data: unknown, shape: Shape<T>): T {
  const record = readerOf(shape)(data);
  if (record === undefined) throw unreadable(kindOf(data));
  return record;
}

type ListOptions = {
  /** For a list whose emptiness is bad news: it fails when there are records and none can be used. */
  failIfAllInvalid?: boolean;
};

/** The records of a list that can be used; one that can't is left out and noted in the log. */
export function validateListReply<T>(
  data: unknown,
  shape: Shape<T>,
  { failIfAllInvalid = false }: ListOptions = {},
): T[] {
  if (!Array.isArray(data)) throw unreadable(`${kindOf(data)} for a list`);
  const list = listOf(readerOf(shape))(data);
  if (list.length < data.length) {
    logError(`${data.length - list.length} of ${data.length} records left out as unreadable`);
    if (failIfAllInvalid && list.length === 0) throw unreadable('no record');
  }
  return list;
}

export function validatePageReply<T>(data: unknown, shape: Shape<T>): Page<T> {
  // Some lists come whole, without a frame.
  const page: Partial<Page<unknown>> = Array.isArray(data) ? { items: data } : (data ?? {});
  const items = validateListReply(page.items, shape);
  return { ...page, items, total: typeof page.total === 'number' ? page.total : items.length };
}

/** For writes whose reply body isn't used: accepts any non-empty object. An empty body leaves the outcome unknown. */
export const anyNonEmptyReply: RecordReader<true> = (reply) =>
  Object.keys(Object(reply)).length > 0 ? true : undefined;

const kindOf = (data: unknown) => (data === null ? 'null' : typeof data);
