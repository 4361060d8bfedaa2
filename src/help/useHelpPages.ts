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

/** The pages on hand at once, and fresh ones as they come; the first page does not wait for the rest. */
export function useHelpPages(firstPage: HelpPageKey) {
  const [pages, setPages] = useState(() => readCachedPages(queryClient));
  const [areAllSettled, setAreAllSettled] = useState(false);
  const [attempt, setAttempt] = useState(1);

  // biome-ignore lint/correctness/useExhaustiveDependencies: another attempt asks for everything again.
  useEffect(() => {
    let isGone = false;
    const cache = queryClient;
    const take = (fresh: HelpPages) => {
      if (isGone) return;
      cachePages(cache, fresh);
      setPages((held) => ({ ...held, ...fresh }));
    };
    if (!readCachedPages(cache)[firstPage]) fetchPage(firstPage).then(take, () => {});
    fetchAllPages().then((fresh) => {
      take(fresh);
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
