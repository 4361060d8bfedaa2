import { z } from 'zod';
import { BaseSchema, CreateSchema } from '@/records/base';
import { text } from '@/records/fields';
import { lazyObject } from '@/records/lazyObject';
import { RECORD_TEXT_MAX } from '@/records/posts/postFields';

export const NoteCreateSchema = lazyObject(() => ({
  ...CreateSchema.shape,
  text: z.string().max(RECORD_TEXT_MAX, 'Note text must be at most 65536 characters'),
}));

export const NoteUpdateSchema = lazyObject(() => ({ text: text(RECORD_TEXT_MAX).optional() }));

export const NoteReadSchema = lazyObject(() => ({
  ...BaseSchema.shape,
  text: text(RECORD_TEXT_MAX).default(''),
}));
export type Note = z.infer<typeof NoteReadSchema>;
