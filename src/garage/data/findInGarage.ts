import { clientErrorStatus } from '@/core/api/writeOutcome';
import type { GarageItem } from '@/records/posts/garage';
import type { GarageApi } from './api/GarageApi';
import { GARAGE_PAGE_SIZE } from './scope/garageScope';

/**
 * Calls `find` with the posts of one page after the other, straight from the service, until it returns something.
 * Undefined when no page has it.
 */
export async function findInGarage<Found>(
  api: Pick<GarageApi, 'list'>,
  find: (items: GarageItem[]) => Found | undefined,
): Promise<Found | undefined> {
  for (let offset = 0, total = 0; offset === 0 || offset < total; ) {
    const page = await api.list(offset);
    const found = find(page.items);
    if (found !== undefined) return found;
    // Posts that another device has deleted since the previous page have moved the next ones up.
    const deleted = total - page.total;
    offset = deleted > 0 ? Math.max(0, offset - deleted) : offset + GARAGE_PAGE_SIZE;
    total = page.total;
  }
  return undefined;
}

/** Whether a post is in the garage. Throws when the service doesn't answer, which proves neither. */
export const isInGarage = (api: Pick<GarageApi, 'getFresh'>, id: string): Promise<boolean> =>
  api.getFresh(id).then(
    () => true,
    (error) => {
      if (clientErrorStatus(error) === 404) return false;
      throw error;
    },
  );
