/*
 * Validates the variables that posts can contain. Creating and reading share the fields of the
 * value, and built-in variables have a stricter shape of their own.
 */
import { z } from 'zod';
import { BaseSchema } from '@/records/base';
import { numberOrNull, openMap, text } from '@/records/fields';
import { lazyObject } from '@/records/lazyObject';

/**
 * Shared by the create and read schemas, so a default changed here changes both. Without a
 * `source` the variable counts as "manual".
 */
const valueFields = () => ({
  source: text(50).default('manual'),
  source_config: openMap().default({}),
  value: text(500).default(''),
  unit: text(50).default(''),
  sensor_type: z.int().nullable().default(null),
});

/** A value that replaces {name} in posts: typed by the user ("manual") or read from a sensor ("narodmon"). */
export const VariableCreateSchema = lazyObject(() => ({
  name: z.string().min(1, 'Name is required').max(100),
  ...valueFields(),
}));

export const VariableReadSchema = lazyObject(() => ({
  ...BaseSchema.shape,
  name: text(100),
  ...valueFields(),
  last_reading: numberOrNull(),
}));
export type Variable = z.infer<typeof VariableReadSchema>;

/**
 * Nothing has a default here, and `source` must be exactly "audience", which tells these apart
 * from the user's variables.
 */
export const BuiltinVariableSchema = lazyObject(() => ({
  name: text(100),
  label: text(100),
  value: text(500),
  source: z.literal('audience'),
}));
export type BuiltinVariable = z.infer<typeof BuiltinVariableSchema>;
