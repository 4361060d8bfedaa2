import type { GarageItem } from '@/records/posts/garage';
import { serviceNow } from '@/records/serviceClock';
import { formatDate } from '@/ui/format/formatDate';
import { pluralize } from '@/ui/format/formatNumber';

export const pluralPosts = (count: number) => pluralize(count, 'пост', 'поста', 'постов');

/** How many posts a series has, and when the next and the last one are due. */
export function seriesSummary(
  items: Pick<GarageItem, 'scheduled_at'>[],
  now: Date = new Date(serviceNow()),
): string {
  const parts = [pluralPosts(items.length)];
  const first = items[0]?.scheduled_at;
  if (first) parts.push(`ближайший ${formatDate(first, 'garage', now)}`);
  const last = items.at(-1)?.scheduled_at;
  if (last && items.length > 1) parts.push(`до ${formatDate(last, 'garageDay', now)}`);
  return parts.join(' · ');
}
