import { isDeepEqual } from '@/core/isDeepEqual';

/** A list counts as the same in another order: merging two of them can change it. */
const isSame = (one: unknown, other: unknown) =>
  Array.isArray(one) && Array.isArray(other)
    ? one.length === other.length &&
      one.every((entry) => other.some((each) => isDeepEqual(each, entry)))
    : isDeepEqual(one, other);

/** For `nameChanges` of a record form: names the fields in which two versions differ by their `labels`. */
export const nameFields =
  <Name extends string>(labels: Partial<Record<Name, string>>) =>
  (one: { [Key in Name]?: unknown }, other: { [Key in Name]?: unknown }): string[] =>
    (Object.keys(labels) as Name[]).flatMap((name) =>
      isSame(one[name], other[name]) ? [] : (labels[name] ?? []),
    );
