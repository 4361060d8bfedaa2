/*
 * Describes the reply on which the reach forecast is calculated, and reads it without validating
 * it by zod. The schemas give the types and the strict form; `readReachData` is the lenient way
 * in, built from small readers that each repair one part. It refuses a reply only if
 * `coefficients` is no object. Otherwise a missing part gets neutral values, such as 1 for a
 * multiplier's range and an empty list for entries.
 */
import { z } from 'zod';
import { text } from '@/records/fields';
import { lazyObject } from '@/records/lazyObject';
import { isObject, listReader, objects, recordReader } from '@/records/recordReader';

/**
 * Has no key of its own, because `format_multipliers` holds these entries under their keys.
 */
export const CoeffEntrySchema = lazyObject(() => ({ value: z.number(), label: z.string() }));

export const KeyedCoeffEntrySchema = lazyObject(() => ({
  key: z.string(),
  value: z.number(),
  label: z.string(),
}));
export type KeyedCoeffEntry = z.infer<typeof KeyedCoeffEntrySchema>;

/** `value` is a fraction: 0.1 is ten per cent. */
export const PenaltyBonusItemSchema = KeyedCoeffEntrySchema;
export type PenaltyBonusItem = KeyedCoeffEntry;

/** The coefficients of the reach forecast. */
export const CoefficientsConfigSchema = lazyObject(() => ({
  version: z.string(),
  format_multipliers: z.record(z.string(), CoeffEntrySchema),
  trend_multipliers: z.array(KeyedCoeffEntrySchema),
  regularity_multipliers: z.array(KeyedCoeffEntrySchema),
  reputation_multipliers: z.array(KeyedCoeffEntrySchema),
  penalties: z.object({
    rest_weight: z.number(),
    max_total: z.number(),
    items: z.array(PenaltyBonusItemSchema),
  }),
  bonuses: z.object({ max_total: z.number(), items: z.array(PenaltyBonusItemSchema) }),
  /** By the hour of publication, 0 to 23. */
  time_multipliers: z.object({ text: z.array(z.number()), video: z.array(z.number()) }),
  time_labels: z.array(z.string()),
  range_defaults: z.object({ pessimistic: z.number(), optimistic: z.number() }),
}));
export type CoefficientsConfig = z.infer<typeof CoefficientsConfigSchema>;

/** The community's own figures, on which the reach forecast is based. */
export const ReachAutoDataSchema = lazyObject(() => ({
  base_reach: z.number().default(0),
  trend_key: text().default('stable'),
  regularity_key: text().default('normal'),
  reputation_key: text().default('normal'),
  avg_posts_per_day: z.number().default(0),
  hide_rate: z.number().default(0),
  last_10_reaches: z.array(z.number()).default([]),
}));
export type ReachAutoData = z.infer<typeof ReachAutoDataSchema>;

export const ReachGroupOptionSchema = lazyObject(() => ({
  group_id: z.string(),
  display_name: text().default(''),
}));

/**
 * Stricter than `readReachData`: here a missing list of coefficients is an error, there it becomes
 * empty.
 */
export const ReachCalculatorDataReadSchema = lazyObject(() => ({
  coefficients: CoefficientsConfigSchema,
  auto_data: ReachAutoDataSchema,
  groups: z.array(ReachGroupOptionSchema).default([]),
}));
export type ReachCalculatorData = z.infer<typeof ReachCalculatorDataReadSchema>;

/**
 * The condition sees the data before any conversion, so an entry whose value is the text '1.2' is
 * dropped, although `recordReader` turns such texts into numbers elsewhere. An entry without a
 * usable value would have no meaning in the forecast.
 */
const readEntry = recordReader<KeyedCoeffEntry>(({ value }) => typeof value === 'number', {
  key: '',
  value: 1,
  label: '',
});
/**
 * Drops invalid entries, and later ones move up. That is harmless here, as entries are found by
 * key; `hours` must not do it, and so turns [0.8, null, 1.2] into [0.8, 1, 1.2].
 */
const readEntries = listReader(readEntry);

/**
 * `Object` turns null and undefined into an empty object, so missing formats give `{}` instead of
 * an error in `Object.entries`.
 */
const readFormats = (formats: unknown) =>
  Object.fromEntries(
    Object.entries(Object(formats)).flatMap(([key, format]) => {
      // The same reader serves entries without a key; they get `key: ''` added.
      const entry = readEntry(format);
      // `flatMap` removes one level: the inner pair survives for `fromEntries`, and an empty list
      // leaves the format out.
      return entry ? [[key, entry]] : [];
    }),
  );

/** Keeps the positions, which are hours. */
const hours =
  <T extends number | string>(missing: T) =>
  (values: unknown): T[] =>
    Array.isArray(values)
      ? values.map((value) => (typeof value === typeof missing ? value : missing))
      : [];

/** A reader for an object that may be missing. */
function objectReader<T extends object>(fields: Parameters<typeof recordReader<T>>[1]) {
  // Accepts any object, even an empty one, since gaps are filled rather than refused.
  const read = recordReader<T>(() => true, fields);
  // For anything but an object, reads `{}` instead, which gives every field its default. Nested
  // readers are then called with undefined and do the same: without `penalties` the result is
  // `rest_weight` 0, `max_total` 1 and no items.
  return (data: unknown) => (read(data) ?? read({})) as T;
}

/** What the coefficients lack changes nothing in the forecast, so only a reply without any is invalid. */
export const readReachData = recordReader<ReachCalculatorData>(
  ({ coefficients }) => isObject(coefficients),
  {
    coefficients: objectReader<CoefficientsConfig>({
      version: '',
      format_multipliers: readFormats,
      trend_multipliers: readEntries,
      regularity_multipliers: readEntries,
      reputation_multipliers: readEntries,
      penalties: objectReader<CoefficientsConfig['penalties']>({
        rest_weight: 0,
        max_total: 1,
        items: readEntries,
      }),
      bonuses: objectReader<CoefficientsConfig['bonuses']>({ max_total: 1, items: readEntries }),
      time_multipliers: objectReader<CoefficientsConfig['time_multipliers']>({
        text: hours(1),
        video: hours(1),
      }),
      time_labels: hours(''),
      range_defaults: objectReader<CoefficientsConfig['range_defaults']>({
        pessimistic: 1,
        optimistic: 1,
      }),
    }),
    auto_data: objectReader<ReachAutoData>({
      base_reach: 0,
      trend_key: 'stable',
      regularity_key: 'normal',
      reputation_key: 'normal',
      avg_posts_per_day: 0,
      hide_rate: 0,
      last_10_reaches: listReader((reach) => (typeof reach === 'number' ? reach : undefined)),
    }),
    groups: objects(),
  },
);
