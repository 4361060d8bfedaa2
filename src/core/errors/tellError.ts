import { isAxiosError, isCancel } from 'axios';
import { isOutcomeUnknown, wasRefused } from '../api/writeOutcome';
import { toast } from '../toast';
import { extractErrorMessage } from './errorTexts';

/** Its message tells the whole outcome, as after a change that was done in part: nothing is put before it. */
export class OutcomeError extends Error {
  override name = 'OutcomeError';
}

/**
 * Shows a toast that says why something failed, and `what` has failed, as in "Парсер не удалён"; nothing for a
 * cancelled request.
 */
export function tellError(error: unknown, what?: string, explain = extractErrorMessage): void {
  if (!isCancel(error)) toast.error(getFailureText(error, what, explain));
}

/** The text of that toast. */
export function getFailureText(error: unknown, what = '', explain = extractErrorMessage): string {
  const reason = explain(error);
  return what && !(error instanceof OutcomeError)
    ? `${describeFailure(error, what)}. ${reason}`
    : reason;
}

/** Turns `what` has failed into a guess when it may have been done all the same: "Возможно, парсер не удалён". */
export function describeFailure(error: unknown, what: string): string {
  // A request can be refused only because the sign-in could not be renewed just now, after an earlier attempt whose
  // reply was lost.
  const isNotRenewed = isAxiosError(error) && error.config?._isNotRenewed;
  const mayBeDone = isOutcomeUnknown(error) || (isNotRenewed && wasRefused(error));
  return mayBeDone ? `Возможно, ${what.charAt(0).toLowerCase()}${what.slice(1)}` : what;
}
