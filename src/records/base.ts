import { z } from 'zod';
import { lazyObject } from '@/records/lazyObject';
import { generateUuidv7, utcNow } from '@/records/stamps';

/** What every stored record begins with. */
export const BaseSchema = lazyObject(() => ({
  id: z.guid().default(generateUuidv7),
  created_at: z.iso.datetime().default(utcNow),
  updated_at: z.iso.datetime().default(utcNow),
  is_deleted: z.boolean().default(false),
}));
export type BaseRecord = z.infer<typeof BaseSchema>;

/** What every create body begins with: nothing, ids and timestamps are the service's. */
export const CreateSchema = lazyObject(() => ({}));

/** One page of a paged list. */
export type Page<T> = { items: T[]; total: number };
