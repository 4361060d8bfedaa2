import { isCancel } from 'axios';
import { toast } from '../toast';
import { extractErrorMessage } from './errorTexts';

/** Tells the user why something failed, and `what` it was. A request that was called off is no failure. */
export function tellError(error: unknown, what?: string) {
  if (isCancel(error)) return;
  const reason = extractErrorMessage(error);
  toast.error(what ? `${what}. ${reason}` : reason);
}
