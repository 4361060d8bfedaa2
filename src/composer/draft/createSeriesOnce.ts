import { api } from '@/core/api';
import type { GarageApi } from '@/garage/data/GarageApi';
import { isPublishOutcomeUnknown } from '@/garage/data/publishPost';
import type { ScheduleRequest } from '@/records/garage';
import type { SavedItem } from './saveRules';

type Schedule = Omit<ScheduleRequest, 'garage_item_id' | 'tz_offset_minutes'>;

/** Makes the dated posts of a saved item. Returns its new revision, which tells of them even when the reply is lost. */
export async function createSeriesOnce(
  { getFresh }: Pick<GarageApi, 'getFresh'>,
  { id, revision }: SavedItem,
  schedule: Schedule,
): Promise<number> {
  const body: ScheduleRequest = {
    ...schedule,
    garage_item_id: id,
    tz_offset_minutes: new Date().getTimezoneOffset(),
  };
  try {
    const params = { if_rev: revision };
    const { headers } = await api.post('/garage/schedule', body, { params });
    return Number(headers['x-edit-rev']) || (revision ?? 0) + 1;
  } catch (error) {
    if (!revision || !isPublishOutcomeUnknown(error)) throw error;
    const { edit_rev } = await getFresh(id);
    if (edit_rev === revision) throw error;
    return edit_rev;
  }
}
