import { z } from 'zod';

export const text = (max = Number.POSITIVE_INFINITY) =>
  Number.isFinite(max) ? z.string().max(max) : z.string();

export const textOrNull = (max?: number) => text(max).nullable().default(null);

export const dateTimeOrNull = () => z.iso.datetime().nullable().default(null);

export const numberOrNull = () => z.number().nullable().default(null);

/** A value whose shape the service leaves open. `T` names what the app finds there; nothing checks it. */
export const open = <T = unknown>() => z.custom<T>();

export const openMap = () => z.record(z.string(), z.unknown());

/**
 * A list with a limit on its length. Zod's own `max` stops before it has looked at the elements,
 * and a plain refinement is left out when an element is of the wrong type.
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
