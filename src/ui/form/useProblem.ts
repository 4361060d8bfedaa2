import { isCancel } from 'axios';
import { useState } from 'react';
import { isOutcomeUnknown } from '@/core/api/writeOutcome';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { getFailureText, tellError } from '@/core/errors/tellError';
import { useInSight } from '../layout/useInSight';

/**
 * What went wrong, for a form that shows it itself: the reason, after an unknown outcome as "Возможно, сообщество не
 * подключено". Once the form is out of sight, a toast tells it, which begins with `what` has failed.
 */
export function useProblem(what: string, explain = extractErrorMessage) {
  const [problem, setProblem] = useState<string | null>(null);
  const isInSight = useInSight();
  return {
    problem,
    setProblem,
    /** Nothing for a cancelled request. */
    tellProblem(error: unknown, failed = what) {
      if (!isInSight()) tellError(error, failed, explain);
      else if (isOutcomeUnknown(error)) setProblem(getFailureText(error, failed, explain));
      else if (!isCancel(error)) setProblem(explain(error));
    },
  };
}
