import { isCancel } from 'axios';
import { garageConflict } from '@/core/errors/errorTexts';
import type { GarageItem } from '@/records/garage';
import type { GarageApi } from '../GarageApi';
import { isPublishOutcomeUnknown } from './publishPost';

/**
 * The stored post after a write that failed and may have arrived all the same: its reply can have got lost, and a
 * request that the phone sent twice meets the revision that it has raised itself.
 */
export async function readWhenInDoubt(
  error: unknown,
  api: Pick<GarageApi, 'getFresh'>,
  id: string,
): Promise<GarageItem | undefined> {
  const isDoubtful = isPublishOutcomeUnknown(error) || garageConflict(error) !== undefined;
  if (isCancel(error) || !isDoubtful) return undefined;
  return api.getFresh(id).catch(() => undefined);
}
