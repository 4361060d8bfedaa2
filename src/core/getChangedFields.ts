import { isDeepEqual } from './isDeepEqual';

/** The fields whose values differ from `before`. */
export function getChangedFields<Fields extends object>(
  fields: Fields,
  before: Fields,
): Partial<Fields> {
  const names = Object.keys(fields) as (keyof Fields)[];
  const changed = names.filter((name) => !isDeepEqual(fields[name], before[name]));
  return Object.fromEntries(changed.map((name) => [name, fields[name]])) as Partial<Fields>;
}
