/*
 * Validates shortcuts on their way in and out. Creating and updating share the same limits on
 * label and place, while reading fills gaps with defaults and puts no bounds on `sort_order`.
 */
import { z } from 'zod';
import { BaseSchema, CreateSchema } from '@/records/base';
import { openMap, text } from '@/records/fields';
import { lazyObject } from '@/records/lazyObject';

/** A quick action of the home screen. */
export const ShortcutCreateSchema = lazyObject(() => ({
  ...CreateSchema.shape,
  shortcut_type: z.string().min(1).max(50),
  label: z.string().min(1).max(30),
  params: openMap().default({}),
  sort_order: z.int().min(0).max(10).default(0),
}));

/**
 * There are no defaults here, so a field that is left out stays out: a default `params` of {}
 * would look like a request to empty it.
 */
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
