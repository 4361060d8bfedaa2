/*
 * Builds garage items with the status `sent` out of posts on the demo walls, newest first. Posts
 * pass three filters: a community's wall, an age under 90 days, and no item for them in `others`.
 */
import type { z } from 'zod';
import type { GarageItemSchema } from '@/records/posts/garage';
import { generateUuidv7 } from '../../src/records/idsAndTimes';
import { demoCommunities } from './communities';
import { demoWalls } from './walls/demoWalls';

const QUARTER_SECONDS = 90 * 86_400;

type Item = z.input<typeof GarageItemSchema>;

/** Items for the posts of the last three months on the account's walls, except those that `others` have become. */
export function sentPosts(others: readonly Item[]): Item[] {
  // Post dates are in seconds, so the milliseconds of Date.now() are divided before comparing.
  const since = Date.now() / 1000 - QUARTER_SECONDS;
  const known = others.map(({ vk_post_id }) => vk_post_id);
  // Communities own walls under negative ids, so this list also drops the walls of people.
  const own = demoCommunities().map(({ id }) => -id);
  return demoWalls()
    .posts.filter(
      ({ id, owner_id, date }) =>
        own.includes(owner_id) && date > since && !known.includes(`${owner_id}_${id}`),
    )
    .sort((a, b) => b.date - a.date)
    .map(({ id, owner_id, date, text, attachments }) => {
      const moment = new Date(date * 1000).toISOString();
      return {
        post_id: generateUuidv7(),
        post_text: text,
        post_attachments: attachments.flatMap(({ photo }) => {
          const sizes = photo?.sizes ?? [];
          // The first size serves as preview and the last as full picture; with a single size both
          // are the same. Without a photo both are undefined and the attachment is dropped.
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
