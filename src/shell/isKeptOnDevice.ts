import type { Query } from '@tanstack/react-query';

const persistedQueryRoots = new Set<unknown>([
  'settings',
  'shortcuts',
  'templates',
  'parsers',
  'notes',
]);

/** What the device's copy of the cache holds between runs. */
export function isKeptOnDevice({ queryKey, state }: Pick<Query, 'queryKey' | 'state'>) {
  return state.status === 'success' && persistedQueryRoots.has(queryKey[0]);
}
