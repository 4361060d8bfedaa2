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
  if (!what) return toast.error(reason);
  // Without an answer a write may have been done all the same.
  const isRead = isAxiosError(error) && error.config?.method === 'get';
  const mayBeDone = !isRead && isOutcomeUnknown(error);
  const claim = mayBeDone ? `Возможно, ${what.charAt(0).toLowerCase()}${what.slice(1)}` : what;
  toast.error(`${claim}. ${reason}`);
}
