import { z } from 'zod';
import { type OrNewer, toNumber } from '@/records/recordReader';

export const text = (max = Number.POSITIVE_INFINITY) =>
  Number.isFinite(max) ? z.string().max(max) : z.string();

export const textOrNull = (max?: number) => text(max).nullable().default(null);

export const dateTimeOrNull = () => z.iso.datetime().nullable().default(null);

export const numberOrNull = () => z.number().nullable().default(null);

/** An unchecked value: the service doesn't define its shape. `T` is what the app expects there. */
export const open = <T = unknown>() => z.custom<T>();

/** An id or another whole number, which may also come as a text. */
export const wholeNumber = () => z.preprocess(toNumber, z.int());

/** One of the `known` kinds or states, or another one of a newer service. */
export const orNewer = <Known extends string>(_known: z.ZodType<Known>) =>
  z.custom<OrNewer<Known>>((value) => typeof value === 'string');

export const openMap = () => z.record(z.string(), z.unknown());

/** The entries of a list that can be read; none when it isn't a list. */
export const readableList = <T extends z.ZodType>(entry: T) =>
  z
    .array(entry.nullable().catch(null))
    .catch([])
    .transform((entries) => entries.filter((each) => each !== null));

/**
 * A list with a limited length, which reports errors of the elements and of the length together. Zod's `max`
 * reports only the length, and a plain refinement doesn't run when an element is invalid.
 */
export function limitedList<T extends z.core.SomeType>(
  element: T,
  max: number,
  { min = 0, message }: { min?: number; message?: string } = {},
) {
  return z.array(element).refine((list) => list.length >= min && list.length <= max, {
    message: message ?? `Допустимое число элементов: ${min}–${max}`,
    when: ({ value }) => Array.isArray(value),
  });
}
