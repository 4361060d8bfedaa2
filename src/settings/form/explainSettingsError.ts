import { isAxiosError } from 'axios';
import { isOutcomeUnknown } from '@/core/api/writeOutcome';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { getFailureText } from '@/core/errors/tellError';

// Not "try again": a switch that saves at once shows what was wanted, and another press would undo it.
const UNKNOWN_TEXT =
  'Связь прервалась, и неизвестно, сохранились ли настройки. Нажмите «Сохранить» ещё раз';

/** The toast for a failed save of the settings, wherever the user is by then. */
export function explainSettingsError(error: unknown): string {
  if (isOutcomeUnknown(error)) return UNKNOWN_TEXT;
  // What the app itself has found wrong names its place.
  const isRefusal = isAxiosError(error);
  return isRefusal ? getFailureText(error, 'Настройки не сохранены') : extractErrorMessage(error);
}
