import type { Query } from '@tanstack/react-query';
import type { PersistedClient } from '@tanstack/react-query-persist-client';
import { anyRecord, isObject, listReader } from '@/records/recordReader';
import { readSettingsRecord } from '@/records/settings/settingsReader';

// The queries that are persisted between runs, by the first part of their key, and the parser of each.
const persistedQueryRoots = new Map<unknown, (persisted: unknown) => unknown>([
  ['settings', readSettingsRecord],
  ['shortcuts', parsePersisted],
  ['templates', parsePersisted],
  ['parsers', parsePersisted],
  ['notes', parsePersisted],
]);

export function shouldPersistQuery({ queryKey, state }: Pick<Query, 'queryKey' | 'state'>) {
  return state.status === 'success' && persistedQueryRoots.has(queryKey[0]);
}

/** Letters of one list. */
const LIST_ROOM = 100_000;

/** The first records of a list that is stored on the device: Android can't read back a value of more than 2 MB. */
export function cutLongList<T>(items: T[]): T[] {
  let room = LIST_ROOM;
  const end = items.findIndex((item) => {
    room -= JSON.stringify(item).length;
    return room < 0;
  });
  return end < 0 ? items : items.slice(0, end);
}

/**
 * Shortens lists with long texts, such as notes, to their first records: every start decrypts the persisted cache
 * before it draws anything. The rest is fetched when the list is shown.
 */
export function cutLongLists(client: PersistedClient): PersistedClient {
  const queries = client.clientState.queries.map((query) => {
    const items = (query.state.data as { items?: unknown } | undefined)?.items;
    if (!Array.isArray(items)) return query;
    const first = cutLongList(items);
    if (first.length === items.length) return query;
    const data = { ...(query.state.data as object), items: first };
    return { ...query, state: { ...query.state, data, isInvalidated: true } };
  });
  return { ...client, clientState: { ...client.clientState, queries } };
}

/**
 * Drops invalid records from a restored cache: a screen that crashed on one would crash at every start. The rest is
 * shown at once and fetched again, because another device may have changed it however short ago it was stored.
 */
export function restorePersistedQueries(client: PersistedClient): PersistedClient {
  const queries = client.clientState.queries.flatMap((query) => {
    const data = persistedQueryRoots.get(query.queryKey[0])?.(query.state.data);
    return data === undefined
      ? []
      : { ...query, state: { ...query.state, data, isInvalidated: true } };
  });
  return { ...client, clientState: { ...client.clientState, queries } };
}

/** Fits both forms of a cached list: the records alone, or a page with its `items`. */
function parsePersisted(persisted: unknown): unknown {
  if (Array.isArray(persisted)) return listReader(anyRecord)(persisted);
  if (!isObject(persisted) || !Array.isArray(persisted.items)) return undefined;
  return { ...persisted, items: parsePersisted(persisted.items) };
}
