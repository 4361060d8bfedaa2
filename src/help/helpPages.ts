import type { QueryClient } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import { api } from '@/core/api/api';
import { queryClient } from '@/core/cache/sessionCache';
import { HELP_TABS, type HelpPageKey } from '@/ui/help/helpTabs';

/** Markdown by page. Pages that are empty or could not be loaded are missing. */
export type HelpPages = Partial<Record<HelpPageKey, string>>;

/**
 * Returns cached pages at once, and fresh ones as they arrive. Without a cached copy the first page is
 * requested alone too, so that it doesn't wait for the others.
 */
export function useHelpPages(firstPage: HelpPageKey) {
  const [pages, setPages] = useState(() => readCachedPages(queryClient));
  const [areAllSettled, setAreAllSettled] = useState(false);
  const [attempt, setAttempt] = useState(1);

  // biome-ignore lint/correctness/useExhaustiveDependencies: another attempt asks for everything again.
  useEffect(() => {
    let isGone = false;
    const cache = queryClient;
    const addPages = (fresh: HelpPages) => {
      if (isGone) return;
      cachePages(cache, fresh);
      setPages((current) => ({ ...current, ...fresh }));
    };
    if (!readCachedPages(cache)[firstPage]) fetchPage(firstPage).then(addPages, () => {});
    fetchAllPages().then((fresh) => {
      addPages(fresh);
      if (!isGone) setAreAllSettled(true);
    });
    return () => {
      isGone = true;
    };
  }, [firstPage, attempt]);

  const retry = () => {
    setAreAllSettled(false);
    setAttempt(attempt + 1);
  };
  return { pages, areAllSettled, retry };
}

const helpPageKey = (key: HelpPageKey) => ['help', key] as const;

function readCachedPages(cache: QueryClient): HelpPages {
  return withText(HELP_TABS.map(({ key }) => [key, cache.getQueryData(helpPageKey(key))]));
}

function cachePages(cache: QueryClient, pages: HelpPages) {
  for (const [key, text] of Object.entries(pages)) {
    cache.setQueryData(helpPageKey(key as HelpPageKey), text);
  }
}

async function fetchPage(key: HelpPageKey): Promise<HelpPages> {
  const { endpoint } = HELP_TABS.find((tab) => tab.key === key) ?? HELP_TABS[0];
  const { data } = await api.get(endpoint, { _isText: true });
  return withText([[key, data]]);
}

/** Fetches all pages at once and leaves out those that fail. */
async function fetchAllPages(): Promise<HelpPages> {
  const replies = await Promise.allSettled(HELP_TABS.map(({ key }) => fetchPage(key)));
  const arrived = replies.flatMap((reply) => (reply.status === 'fulfilled' ? [reply.value] : []));
  return Object.assign({}, ...arrived);
}

function withText(entries: [HelpPageKey, unknown][]): HelpPages {
  return Object.fromEntries(entries.filter(([, text]) => typeof text === 'string' && text));
}
