import { isAxiosError, isCancel } from 'axios';
import { isOutcomeUnknown } from '../api/outcome';
import { toast } from '../toast';
import { extractErrorMessage } from './errorTexts';

/**
 * Shows a toast that says why something failed, and `what` has failed, as in "Парсер не удалён"; nothing for a
 * cancelled request.
 */
export function tellError(error: unknown, what?: string) {
  if (isCancel(error)) return;
  const reason = extractErrorMessage(error);
  toast.error(what ? `${describeFailure(error, what)}. ${reason}` : reason);
}

/** Turns `what` has failed into a guess when it may have been done all the same: "Возможно, парсер не удалён". */
export function describeFailure(error: unknown, what: string): string {
  const { method, _isNotRenewed } = (isAxiosError(error) && error.config) || {};
  // A request can be refused only because the sign-in could not be renewed just now, after an earlier attempt whose
  // reply was lost.
  const mayBeDone = method !== 'get' && (isOutcomeUnknown(error) || _isNotRenewed);
  return mayBeDone ? `Возможно, ${what.charAt(0).toLowerCase()}${what.slice(1)}` : what;
}
