/*
 * Defines the data of post templates. Creating one demands a title and a text that aren't empty,
 * while reading puts an empty text in place of a missing one.
 */
import { z } from 'zod';
import { BaseSchema, CreateSchema } from '@/records/base';
import { open, text } from '@/records/fields';
import { lazyObject } from '@/records/lazyObject';
import { type PostAttachment, RECORD_TEXT_MAX } from '@/records/posts/postFields';

const attachments = () => z.array(open<PostAttachment>());

export const TemplateCreateSchema = lazyObject(() => ({
  ...CreateSchema.shape,
  title: z.string().min(1).max(100, 'Title must be at most 100 characters'),
  text: z.string().min(1).max(RECORD_TEXT_MAX, 'Text must be at most 65536 characters'),
  attachments: attachments().default([]),
}));

/**
 * Fields are optional without defaults: a default would turn an omitted `attachments` into an
 * empty list, indistinguishable from a wish to remove them.
 */
export const TemplateUpdateSchema = lazyObject(() => ({
  title: z.string().min(1).max(100).optional(),
  text: z.string().min(1).max(RECORD_TEXT_MAX).optional(),
  attachments: attachments().optional(),
}));

export const TemplateReadSchema = lazyObject(() => ({
  ...BaseSchema.shape,
  title: text(100).default(''),
  text: text(RECORD_TEXT_MAX).default(''),
  attachments: attachments().default([]),
}));
export type Template = z.infer<typeof TemplateReadSchema>;
