import { isAxiosError } from 'axios';
import { wasRefused } from '@/core/api/writeOutcome';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import type { Edits } from './createRecordForm';

const isFailedLoad = (error: unknown) => isAxiosError(error) && error.config?.method === 'get';

/**
 * The toast for a failed save that fetches the current record first: `unknownText`, unless it is sure that nothing was
 * saved.
 */
export function explainFailedSave(
  error: unknown,
  { bases }: Edits<object>,
  unknownText: string,
): string {
  const hasUnconfirmedSave = bases.length > 1;
  const isSure =
    wasRefused(error) || !isAxiosError(error) || (isFailedLoad(error) && !hasUnconfirmedSave);
  return isSure ? `Не удалось сохранить: ${extractErrorMessage(error)}` : unknownText;
}
