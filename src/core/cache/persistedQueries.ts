import type { Query } from '@tanstack/react-query';
import type { PersistedClient } from '@tanstack/react-query-persist-client';
import { anyRecord, listOf } from '@/records/recordReader';
import { readSettingsRecord } from '@/records/settings/settingsReader';

// The first words of the keys that the device's copy holds between runs, and how each comes back.
const readers = new Map<unknown, (kept: unknown) => unknown>([
  ['settings', readSettingsRecord],
  ['shortcuts', readKept],
  ['templates', readKept],
  ['parsers', readKept],
  ['notes', readKept],
]);

export function shouldPersistQuery({ queryKey, state }: Pick<Query, 'queryKey' | 'state'>) {
  return state.status === 'success' && readers.has(queryKey[0]);
}

/** The device's copy without what no screen could draw: it would end every start. */
export function readKeptQueries(client: PersistedClient): PersistedClient {
  const queries = client.clientState.queries.flatMap((query) => {
    const data = readers.get(query.queryKey[0])?.(query.state.data);
    return data === undefined ? [] : { ...query, state: { ...query.state, data } };
  });
  return { ...client, clientState: { ...client.clientState, queries } };
}

/** Lists in each form that the cache has, and single records. */
function readKept(kept: unknown): unknown {
  if (Array.isArray(kept)) return listOf(anyRecord)(kept);
  if (kept === null || typeof kept !== 'object') return undefined;
  const { items, pages } = kept as { items?: unknown; pages?: unknown };
  if ('items' in kept)
    return Array.isArray(items) ? { ...kept, items: readKept(items) } : undefined;
  if (!('pages' in kept)) return kept;
  const read = Array.isArray(pages) ? pages.map(readKept) : [undefined];
  return read.includes(undefined) ? undefined : { ...kept, pages: read };
}
