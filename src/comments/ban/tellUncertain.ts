import { isOutcomeUnknown } from '@/core/api/writeOutcome';
import { tellError } from '@/core/errors/tellError';
import { toast } from '@/core/toast';

/**
 * Shows a failure. When the outcome is unknown, it says that `what` is uncertain, such as "снята ли
 * блокировка".
 */
export function tellUncertain(error: unknown, what: string) {
  if (!isOutcomeUnknown(error)) tellError(error);
  else toast.error(`Связь прервалась, и неизвестно, ${what}. Попробуйте ещё раз, это безопасно.`);
}
