import { z } from 'zod';
import { orNewer, text, textOrNull } from '@/records/fields';
import { lazyObject } from '@/records/lazyObject';

export const TrashEntityTypeEnum = z.enum(['parser', 'garage']);

/** A deleted post or template. Only `entity_type` and `id` together are unique. */
export const TrashItemSchema = lazyObject(() => ({
  id: z.guid(),
  entity_type: orNewer(TrashEntityTypeEnum),
  name: text(512),
  details: textOrNull(2048),
  deleted_at: z.iso.datetime(),
}));
export type TrashItem = z.infer<typeof TrashItemSchema>;

export const TrashActionSchema = lazyObject(() => ({
  entity_type: TrashEntityTypeEnum,
  id: z.guid(),
}));
