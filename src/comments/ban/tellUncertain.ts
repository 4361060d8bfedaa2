import { isCancel } from 'axios';
import { isOutcomeUnknown } from '@/core/api/writeOutcome';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { toast } from '@/core/toast';

/** Why something has failed, or that `what` is uncertain when the outcome is unknown, such as "снята ли блокировка". */
export const describeUncertain = (error: unknown, what: string): string =>
  isOutcomeUnknown(error)
    ? `Связь прервалась, и неизвестно, ${what}. Попробуйте ещё раз, это безопасно.`
    : extractErrorMessage(error);

export function tellUncertain(error: unknown, what: string) {
  if (!isCancel(error)) toast.error(describeUncertain(error, what));
}
