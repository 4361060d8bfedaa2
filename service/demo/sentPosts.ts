import type { z } from 'zod';
import type { GarageItemSchema } from '@/records/posts/garage';
import { generateUuidv7 } from '../../src/records/idsAndTimes';
import { demoCommunities, KITCHEN, SHELTER, TOWN } from './communities';
import { demoWalls } from './walls/demoWalls';

const QUARTER_SECONDS = 90 * 86_400;

/** Garage items of the posts published in the last three months on the community's own walls. */
export function sentPosts(): z.input<typeof GarageItemSchema>[] {
  const now = Date.now() / 1000;
  return demoWalls()
    .posts.filter(({ owner_id, date }) => {
      const age = now - date;
      return (
        [-KITCHEN, -TOWN, -SHELTER].includes(owner_id) && age > 86_400 && age < QUARTER_SECONDS
      );
    })
    .sort((a, b) => b.date - a.date)
    .map(({ id, owner_id, date, text, attachments }) => {
      const moment = new Date(date * 1000).toISOString();
      return {
        post_id: generateUuidv7(),
        post_text: text,
        post_attachments: attachments.flatMap(({ photo }) => {
          const sizes = photo?.sizes ?? [];
          const [preview_url, url] = [sizes[0]?.url, sizes.at(-1)?.url];
          return url ? [{ type: 'photo' as const, url, preview_url }] : [];
        }),
        target_group: String(-owner_id),
        status: 'sent' as const,
        sent_to: [demoCommunities().find((each) => each.id === -owner_id)?.name ?? ''],
        scheduled_at: moment,
        created_at: moment,
        updated_at: moment,
        vk_post_id: `${owner_id}_${id}`,
      };
    });
}
