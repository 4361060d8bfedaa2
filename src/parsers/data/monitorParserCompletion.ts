import type { QueryClient } from '@tanstack/react-query';
import { pollUntil } from '@/core/api/pollUntil';
import { isRateLimitPaused } from '@/core/api/rateLimit';
import { changeCached } from '@/core/cache/refetchOutdated';
import { logError } from '@/core/errors/localLog';
import { refetchNewPosts } from '@/garage/data/garageList';
import type { Parser } from '@/records/parsers';
import { loadParsers, parsersKey, showRun } from './parserRecords';

const EVERY_MS = 10_000;
const FOR_MS = 5 * 60_000;

/** Ids of the parsers that are being polled, for the query client of each account session. */
const watched = new WeakMap<QueryClient, Set<string>>();

const ENDED: readonly string[] = ['success', 'failed', 'skipped'];

/**
 * Polls until a run that has outlasted its request has ended, then updates the parser and the garage.
 * `previousRun` is the parser's `last_run` before the request; without it the run is known to be under way.
 */
export function monitorParserCompletion(
  client: QueryClient,
  id: string,
  previousRun?: string | null,
): void {
  const ids = watched.get(client) ?? new Set();
  watched.set(client, ids);
  if (ids.has(id)) return;
  ids.add(id);

  async function checkRun(): Promise<Parser | 'gone' | undefined> {
    if (isRateLimitPaused()) return undefined;
    const parser = (await loadParsers()).find((each) => each.id === id);
    if (!parser) return 'gone';
    const isNew = previousRun === undefined || (parser.last_run && parser.last_run !== previousRun);
    return isNew && ENDED.includes(parser.last_status) ? parser : undefined;
  }

  pollUntil(checkRun, { everyMs: EVERY_MS, forMs: FOR_MS })
    .then((parser) => {
      if (!parser || parser === 'gone') return;
      changeCached<Parser[]>(client, parsersKey, showRun(parser));
      refetchNewPosts(client);
    })
    // The account has changed, or the list of parsers can't be loaded, which its screens show.
    .catch((error: Error) => logError(`A parser's run is no longer watched: ${error.message}`))
    .finally(() => ids.delete(id));
}
