/** Validates data from the service as a record, and fills in missing fields; undefined when it isn't one. */
export type RecordReader<T> = (data: unknown) => T | undefined;

/** A kind or state: one that this version knows, or the text of a newer service. Such a record allows the least. */
export type OrNewer<Known extends string> = Known | (string & Record<never, never>);

/** What a table says of a kind or state; undefined for one of a newer service. */
export const getKnown = <Known extends string, T>(
  table: Readonly<Partial<Record<Known, T>>>,
  kind: OrNewer<Known> | undefined,
): T | undefined =>
  kind !== undefined && Object.hasOwn(table, kind) ? table[kind as Known] : undefined;

type Simple = string | number | boolean | null;
type Fields<T> = {
  [Key in keyof T]: Extract<T[Key], Simple> | ((value: unknown) => T[Key]);
};

/** False for arrays. */
export const isObject = (value: unknown): value is Record<string, unknown> =>
  value !== null && typeof value === 'object' && !Array.isArray(value);

/**
 * Builds a reader that does without zod, which would slow the app's start and lists with thousands of posts.
 * `fields` holds the default of each field, used when it is missing or has another type; with a default of null
 * any value is accepted. A number may come as a text, and a text as a number. Unknown fields stay, because the service
 * may be newer than the app.
 */
export function recordReader<T extends object>(
  isRecord: (data: Partial<T>) => unknown,
  fields: Fields<T>,
): RecordReader<T> {
  const names = Object.keys(fields);
  const defaults: unknown[] = Object.values(fields);
  const types = defaults.map((value) => (value === null ? 'any' : typeof value));

  return (data) => {
    if (!isObject(data) || !isRecord(data as Partial<T>)) return undefined;
    let record = data;
    // A plain loop for speed: it runs some seventy times for each of thousands of posts.
    for (let i = 0; i < names.length; i++) {
      const name = names[i] as string;
      const value = data[name];
      const type = types[i];
      if (type === 'any' ? value !== undefined : typeof value === type) continue;
      const read =
        type === 'function'
          ? (defaults[i] as (value: unknown) => unknown)(value)
          : (convert(value, type) ?? defaults[i]);
      if (read === value) continue;
      if (record === data) record = { ...data };
      record[name] = read;
    }
    return record as T;
  };
}

function convert(value: unknown, type: string | undefined): string | number | undefined {
  if (type === 'string' && typeof value === 'number') return String(value);
  const number = type === 'number' ? toNumber(value) : undefined;
  return typeof number === 'number' ? number : undefined;
}

/** The number that a text stands for; any other value as it is. */
export const toNumber = (value: unknown) =>
  typeof value === 'string' && /^-?\d+(\.\d+)?$/.test(value) ? Number(value) : value;

/** Whether a record has an id of the service. */
export const hasId = ({ id }: { id?: unknown }) =>
  (typeof id === 'string' && id !== '') || typeof id === 'number';

/** Whether it is one of VK's ids, which may come as texts. */
export const isVkId = (value: unknown) => Number.isInteger(toNumber(value));

/** Builds a reader for lists that leaves out invalid elements. A list that is valid as it is keeps its identity. */
export const listReader =
  <T>(read: RecordReader<T>) =>
  (data: unknown): T[] => {
    if (!Array.isArray(data)) return [];
    const list = data.map(read);
    const isUnchanged = list.every((each, index) => each === data[index] && each !== undefined);
    return isUnchanged ? data : list.filter((each) => each !== undefined);
  };

/** For a text that may be missing and is used as one, such as an id: with a default of null it could be anything. */
export function textOrNull(value: unknown): string | null {
  if (typeof value === 'number') return String(value);
  return typeof value === 'string' ? value : null;
}

export const texts = listReader((each) => textOrNull(each) ?? undefined);

export const objects = <T extends object>() =>
  listReader((each) => (isObject(each) ? (each as T) : undefined));

/** The reader of records that have none of their own: checks only that there is an id, which may be a number. */
export function anyRecord<T extends { id: string }>(data: unknown): T | undefined {
  if (!isObject(data) || !hasId(data)) return undefined;
  return (typeof data.id === 'string' ? data : { ...data, id: String(data.id) }) as T;
}
