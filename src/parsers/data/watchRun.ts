import type { QueryClient } from '@tanstack/react-query';
import { clientErrorStatus } from '@/core/api/outcome';
import { pollUntil } from '@/core/api/pollUntil';
import { isRateLimitPaused } from '@/core/api/rateLimit';
import { changeItem } from '@/core/cache/listChanges';
import { logError } from '@/core/errors/localLog';
import { garageKey, PERSONAL_SCOPE } from '@/garage/data/scope/garageScope';
import type { Parser } from '@/records/parsers';
import { loadParsers, parsersKey } from './parserRecords';

const EVERY_MS = 10_000;
const FOR_MS = 5 * 60_000;

/** The parsers that are being watched, for each account session's cache. */
const watched = new WeakMap<QueryClient, Set<string>>();

export const refreshParserGarage = (client: QueryClient) =>
  client.invalidateQueries({ queryKey: garageKey(PERSONAL_SCOPE), exact: true });

/**
 * Waits for a run that outlives its request, and then shows its outcome and its posts. `before` is the
 * `last_run` from before it, where nobody knows whether it has begun at all.
 */
export function watchRun(client: QueryClient, id: string, before?: string | null): void {
  const ids = watched.get(client) ?? new Set();
  watched.set(client, ids);
  if (ids.has(id)) return;
  ids.add(id);

  async function look(): Promise<Parser | 'gone' | undefined> {
    if (isRateLimitPaused()) return undefined;
    const all = await loadParsers().catch((error) => {
      if (clientErrorStatus(error) === 429) return undefined;
      throw error;
    });
    if (!all) return undefined;
    const parser = all.find((each) => each.id === id);
    if (!parser) return 'gone';
    const isNew = before === undefined || parser.last_run !== before;
    return isNew && parser.last_status !== 'running' ? parser : undefined;
  }

  pollUntil(look, { everyMs: EVERY_MS, forMs: FOR_MS })
    .then((parser) => {
      if (!parser || parser === 'gone') return;
      client.setQueryData<Parser[]>(
        parsersKey,
        (all) => all && changeItem<Parser>(id, parser)(all),
      );
      return refreshParserGarage(client);
    })
    // The account has changed, or the service refuses the list: its screens tell that.
    .catch((error: Error) => logError(`A parser's run is no longer watched: ${error.message}`))
    .finally(() => ids.delete(id));
}
