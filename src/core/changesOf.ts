import { isDeepEqual } from './isDeepEqual';

/** The fields that differ from what they were. */
export function changesOf<Fields extends object>(fields: Fields, before: Fields): Partial<Fields> {
  const names = Object.keys(fields) as (keyof Fields)[];
  const changed = names.filter((name) => !isDeepEqual(fields[name], before[name]));
  return Object.fromEntries(changed.map((name) => [name, fields[name]])) as Partial<Fields>;
}
