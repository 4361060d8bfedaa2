import type { GarageApi } from '@/garage/data/GarageApi';
import { isPublishOutcomeUnknown } from '@/garage/data/writes/publishPost';
import type { GarageItem } from '@/records/garage';
import type { sharedItemOfPayload } from './saveRules';

type Body = ReturnType<typeof sharedItemOfPayload>;

/** A team's garage keeps no account of requests: after a lost reply its list tells what arrived. */
export async function createItemOnce(
  api: Pick<GarageApi, 'create' | 'list'>,
  body: Body,
): Promise<GarageItem> {
  try {
    return await api.create(body);
  } catch (error) {
    if (!isPublishOutcomeUnknown(error)) throw error;
    const made = (await api.list()).items.find((item) => isMadeOf(item, body));
    if (!made) throw error;
    return made;
  }
}

const momentOf = (time?: string | null) => Date.parse(time ?? '') || null;

const isMadeOf = (item: GarageItem, { text, scheduled_at }: Body) =>
  item.post_text === text && momentOf(item.scheduled_at) === momentOf(scheduled_at);
