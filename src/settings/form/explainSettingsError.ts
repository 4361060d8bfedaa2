import { clientErrorStatus, isOutcomeUnknown, isTemporaryFailure } from '@/core/api/writeOutcome';
import { extractErrorMessage } from '@/core/errors/errorTexts';

// Not "try again": a switch that saves at once shows what was wanted, and another press would undo it.
const UNKNOWN_TEXT =
  'Нет связи — неизвестно, сохранились ли изменения. Нажмите «Сохранить» ещё раз';

const UNSENT_TEXT = 'Сервер не отвечает. Проверьте интернет и нажмите «Сохранить» ещё раз';

/** The toast for a failed save of the settings. */
export function explainSettingsError(error: unknown): string {
  if (isOutcomeUnknown(error)) return UNKNOWN_TEXT;
  // A busy service says itself how long to wait.
  const isUnsent = isTemporaryFailure(error) && clientErrorStatus(error) !== 429;
  return isUnsent ? UNSENT_TEXT : extractErrorMessage(error);
}
