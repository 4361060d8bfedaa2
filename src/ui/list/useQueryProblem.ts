import { isCancel } from 'axios';
import { useState } from 'react';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import type { ListQuery } from './useNextPage';

/**
 * Why a list's query has failed, or null. React Query forgets the error of a query without data as soon as it is fetched
 * again. Here it stays while that happens by itself, so that a list which polls doesn't flicker; `retry` is for the user.
 */
export function useQueryProblem({ data, error, errorUpdateCount = 0, refetch }: ListQuery) {
  const [last, setLast] = useState<Error | null>(null);
  const [retriedFailures, setRetriedFailures] = useState(0);
  const current = error && !isCancel(error) ? error : null;
  if (current !== null && current !== last) setLast(current);
  const isPollingOn = data === undefined && errorUpdateCount > retriedFailures;
  const cause = current ?? (isPollingOn ? last : null);
  return {
    cause,
    problem: cause && extractErrorMessage(cause),
    retry() {
      setRetriedFailures(errorUpdateCount);
      void refetch();
    },
  };
}
