/** Gives what arrived as the record it is meant to be; none when it is none. */
export type RecordReader<T> = (arrived: unknown) => T | undefined;

type Simple = string | number | boolean | null;
type Fields<T> = {
  [Key in keyof T]: Extract<T[Key], Simple> | ((arrived: unknown) => T[Key]);
};

const isObject = (value: unknown): value is Record<string, unknown> =>
  value !== null && typeof value === 'object' && !Array.isArray(value);

/**
 * Reads records as they arrive, which the app's start and thousands of posts must not wait for: so the
 * schemas, and their library, stay out of it. A field that is missing or of another type gets the value
 * named here; where that is null, any value is taken. What a newer service adds stays.
 */
export function recordReader<T extends object>(
  isRecord: (arrived: Partial<T>) => unknown,
  fields: Fields<T>,
): RecordReader<T> {
  const names = Object.keys(fields);
  const usual: unknown[] = Object.values(fields);
  const types = usual.map((value) => (value === null ? 'any' : typeof value));

  return (arrived) => {
    if (!isObject(arrived) || !isRecord(arrived as Partial<T>)) return undefined;
    let record = arrived;
    // Plain on purpose: it runs some seventy times for each of thousands of posts.
    for (let i = 0; i < names.length; i++) {
      const name = names[i] as string;
      const value = arrived[name];
      const type = types[i];
      if (type === 'any' ? value !== undefined : typeof value === type) continue;
      const read =
        type === 'function' ? (usual[i] as (value: unknown) => unknown)(value) : usual[i];
      if (read === value) continue;
      if (record === arrived) record = { ...arrived };
      record[name] = read;
    }
    return record as T;
  };
}

/** A list without the elements that `read` can't use; the same one when it can use them all. */
export const listOf =
  <T>(read: RecordReader<T>) =>
  (arrived: unknown): T[] => {
    if (!Array.isArray(arrived)) return [];
    const list = arrived.map(read);
    const isWhole = list.every((each, index) => each === arrived[index] && each !== undefined);
    return isWhole ? arrived : list.filter((each) => each !== undefined);
  };

export const texts = listOf((each) => (typeof each === 'string' ? each : undefined));

export const objects = <T extends object>() =>
  listOf((each) => (isObject(each) ? (each as T) : undefined));

/** For lists whose records have no reader of their own: each is a record and has an id. */
export const anyRecord = <T extends { id: string }>(arrived: unknown): T | undefined =>
  isObject(arrived) && typeof arrived.id === 'string' && arrived.id ? (arrived as T) : undefined;
