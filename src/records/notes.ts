import { z } from 'zod';
import { BaseSchema, CreateSchema } from '@/records/base';
import { dateTimeOrNull, open, openMap, text } from '@/records/fields';
import { lazyObject } from '@/records/lazyObject';
import { type PostAttachment, RECORD_TEXT_MAX } from '@/records/posts/postFields';

const attachments = () => z.array(open<PostAttachment>());

export const NoteCreateSchema = lazyObject(() => ({
  ...CreateSchema.shape,
  text: z.string().max(RECORD_TEXT_MAX, 'Note text must be at most 65536 characters'),
}));
export type NoteCreate = z.input<typeof NoteCreateSchema>;

export const NoteUpdateSchema = lazyObject(() => ({ text: text(RECORD_TEXT_MAX).optional() }));
export type NoteUpdate = z.infer<typeof NoteUpdateSchema>;

export const NoteReadSchema = lazyObject(() => ({
  ...BaseSchema.shape,
  text: text(RECORD_TEXT_MAX).default(''),
}));
export type Note = z.infer<typeof NoteReadSchema>;

/** A quick action of the home screen. */
export const ShortcutCreateSchema = lazyObject(() => ({
  ...CreateSchema.shape,
  shortcut_type: z.string().min(1).max(50),
  label: z.string().min(1).max(30),
  params: openMap().default({}),
  sort_order: z.int().min(0).max(10).default(0),
}));
export type ShortcutCreate = z.input<typeof ShortcutCreateSchema>;

export const ShortcutUpdateSchema = lazyObject(() => ({
  label: z.string().min(1).max(30).optional(),
  params: openMap().optional(),
  sort_order: z.int().min(0).max(10).optional(),
}));
export type ShortcutUpdate = z.infer<typeof ShortcutUpdateSchema>;

export const ShortcutReadSchema = lazyObject(() => ({
  ...BaseSchema.shape,
  shortcut_type: text(50).default(''),
  label: text(30).default(''),
  params: openMap().default({}),
  sort_order: z.int().default(0),
}));
export type Shortcut = z.infer<typeof ShortcutReadSchema>;

export const TemplateCreateSchema = lazyObject(() => ({
  ...CreateSchema.shape,
  title: z.string().min(1).max(100, 'Title must be at most 100 characters'),
  text: z.string().min(1).max(RECORD_TEXT_MAX, 'Text must be at most 65536 characters'),
  attachments: attachments().default([]),
}));
export type TemplateCreate = z.input<typeof TemplateCreateSchema>;

export const TemplateUpdateSchema = lazyObject(() => ({
  title: z.string().min(1).max(100).optional(),
  text: z.string().min(1).max(RECORD_TEXT_MAX).optional(),
  attachments: attachments().optional(),
}));
export type TemplateUpdate = z.infer<typeof TemplateUpdateSchema>;

export const TemplateReadSchema = lazyObject(() => ({
  ...BaseSchema.shape,
  title: text(100).default(''),
  text: text(RECORD_TEXT_MAX).default(''),
  attachments: attachments().default([]),
}));
export type Template = z.infer<typeof TemplateReadSchema>;

const draftFields = () => ({
  attachments: attachments().default([]),
  ai_generated: z.boolean().default(false),
  scheduled_at: dateTimeOrNull(),
});

export const DraftCreateSchema = lazyObject(() => ({
  text: text(RECORD_TEXT_MAX).refine((value) => value.trim(), 'Draft text must not be empty'),
  ...draftFields(),
}));
export type DraftCreate = z.input<typeof DraftCreateSchema>;

export const DraftSchema = lazyObject(() => ({
  ...BaseSchema.shape,
  text: text(RECORD_TEXT_MAX),
  ...draftFields(),
}));
export type Draft = z.infer<typeof DraftSchema>;
