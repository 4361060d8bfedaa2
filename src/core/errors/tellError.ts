import { isCancel } from 'axios';
import { toast } from '../toast';
import { extractErrorMessage } from './errorTexts';

/** Shows a toast that says why something failed, and `what` it was; nothing for a cancelled request. */
export function tellError(error: unknown, what?: string) {
  if (isCancel(error)) return;
  const reason = extractErrorMessage(error);
  toast.error(what ? `${what}. ${reason}` : reason);
}
