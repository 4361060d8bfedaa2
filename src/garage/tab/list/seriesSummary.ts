import type { GarageItem } from '@/records/garage';
import { formatDateLabel, formatTimeLabel } from '@/ui/text/dateLabels';
import { pluralize } from '@/ui/text/pluralize';

export const pluralPosts = (count: number) => pluralize(count, 'пост', 'поста', 'постов');

/** How many posts a series has, when the next one goes out and when the last. */
export function seriesSummary(
  items: Pick<GarageItem, 'scheduled_at'>[],
  now: Date = new Date(),
): string {
  const parts = [pluralPosts(items.length)];
  const first = items[0]?.scheduled_at;
  if (first) {
    const date = new Date(first);
    parts.push(`ближайший ${formatDateLabel(date, now)} в ${formatTimeLabel(date)}`);
  }
  const last = items.at(-1)?.scheduled_at;
  if (last && items.length > 1) {
    const date = new Date(last);
    const year = date.getFullYear();
    parts.push(`до ${formatDateLabel(date, now)}${year === now.getFullYear() ? '' : ` ${year}`}`);
  }
  return parts.join(' · ');
}
