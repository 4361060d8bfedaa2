import { isOutcomeUnknown } from '@/core/api/writeOutcome';
import { extractErrorMessage } from '@/core/errors/errorTexts';

// Not "try again": a switch that saves at once shows what was wanted, and another press would undo it.
const UNKNOWN_TEXT =
  'Связь прервалась, и неизвестно, сохранились ли изменения. Нажмите «Сохранить» ещё раз';

/** The toast for a failed save of the settings. */
export const explainSettingsError = (error: unknown): string =>
  isOutcomeUnknown(error) ? UNKNOWN_TEXT : extractErrorMessage(error);
