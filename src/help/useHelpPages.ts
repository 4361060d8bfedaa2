import { useEffect, useState } from 'react';
import { queryClient } from '@/core/cache/sessionCache';
import {
  cachePages,
  fetchAllPages,
  fetchPage,
  type HelpPages,
  readCachedPages,
} from '@/help/helpPages';
import type { HelpPageKey } from '@/ui/help/helpTabs';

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
