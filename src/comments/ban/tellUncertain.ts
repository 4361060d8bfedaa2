import { isOutcomeUnknown } from '@/core/api/outcome';
import { tellError } from '@/core/errors/tellError';
import { toast } from '@/core/toast';

/** Tells a failure; when nobody knows how a request ended, also `what` is uncertain: "снята ли блокировка". */
export function tellUncertain(error: unknown, what: string) {
  if (!isOutcomeUnknown(error)) tellError(error);
  else toast.error(`Связь прервалась, и неизвестно, ${what}. Попробуйте ещё раз, это безопасно.`);
}
