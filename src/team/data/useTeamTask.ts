import { isCancel } from 'axios';
import { useLayoutEffect, useRef, useState } from 'react';
import { tellError } from '@/core/errors/tellError';
import { useInSight } from '@/ui/layout/useInSight';
import type { TeamClient } from './teamClient';
import { teamError } from './teamErrors';

export type TeamTask = ReturnType<typeof useTeamTask>;

/**
 * Runs one action of a team screen at a time and keeps the text of its failure for the page where it was begun. `page`
 * names that page where a component has several.
 */
export function useTeamTask(client: TeamClient, page?: string) {
  const [busy, setBusy] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const isRunning = useRef(false);
  const isInSight = useInSight();

  const [lastPage, setLastPage] = useState(page);
  if (lastPage !== page) {
    setLastPage(page);
    setError(null);
  }
  const shownPage = useRef(page);
  const ownPage = useRef(page);
  useLayoutEffect(() => {
    shownPage.current = page;
  }, [page]);
  /** False once the user has gone on to another page. */
  const isSeen = () => isInSight() && shownPage.current === ownPage.current;

  async function start(task: () => Promise<unknown>, what?: string): Promise<void> {
    if (isRunning.current) return;
    isRunning.current = true;
    ownPage.current = shownPage.current;
    setBusy(true);
    setError(null);
    try {
      client.lifetime.assert();
      await task();
    } catch (failure) {
      // A page that has lost its team tells that itself.
      if (!isCancel(failure) && isOpen(client)) {
        if (isSeen()) setError(teamError(failure));
        else if (what) tellError(failure, what, teamError);
      }
    }
    isRunning.current = false;
    setBusy(false);
  }

  return {
    busy,
    error,
    setError,
    isSeen,
    /** For what only loads something: its failure concerns nobody who has left the page. */
    run: (task: () => Promise<unknown>) => start(task),
    /** `what` has failed, as for `tellError`, which tells it once the page is out of sight. */
    change: (what: string, task: () => Promise<unknown>) => start(task, what),
  };
}

function isOpen({ lifetime }: TeamClient): boolean {
  try {
    lifetime.assert();
    return true;
  } catch {
    return false;
  }
}
