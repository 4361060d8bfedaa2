import type { AxiosResponse } from 'axios';
import { readHeader, toObject } from './errorTexts';

/**
 * The revision conflict behind a 409: somebody else has changed the record since it was loaded, so the user has
 * to choose a version. Undefined for every other error.
 */
export function garageConflict(error: unknown): { title: string; rev?: number } | undefined {
  const response = toObject(error).response as AxiosResponse | undefined;
  if (response?.status !== 409) return undefined;
  if (readHeader(response, 'x-team-error') !== 'version_conflict') return undefined;
  const { detail } = toObject(response.data);
  const title = typeof detail === 'string' && detail.trim() ? detail : 'Запись только что изменили';
  const rev = Number(readHeader(response, 'x-edit-rev') ?? Number.NaN);
  return Number.isInteger(rev) && rev >= 1 ? { title, rev } : { title };
}
