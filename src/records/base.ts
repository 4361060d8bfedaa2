import { z } from 'zod';
import { generateUuidv7, utcNow } from '@/records/idsAndTimes';
import { lazyObject } from '@/records/lazyObject';

/** The fields that all stored records have. */
export const BaseSchema = lazyObject(() => ({
  id: z.guid().default(generateUuidv7),
  created_at: z.iso.datetime().default(utcNow),
  updated_at: z.iso.datetime().default(utcNow),
  is_deleted: z.boolean().default(false),
}));
export type BaseRecord = z.infer<typeof BaseSchema>;

/** The common fields of all creation requests: none, since the service sets ids and timestamps. */
export const CreateSchema = lazyObject(() => ({}));

/** One page of a paged list. */
export type Page<T> = { items: T[]; total: number };
