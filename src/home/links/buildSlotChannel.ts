import type { ChannelCreate } from '@/records/posts/posts';
import type { LinkSlot } from './LinkSlot';

type Options = { publishNow: boolean };

/** Where and when the post of a slot goes; null when its time has passed. */
export function buildSlotChannel(
  { scheduledAt, includeSource }: Pick<LinkSlot, 'scheduledAt' | 'includeSource'>,
  targetId: string,
  { publishNow }: Options,
  now = Date.now(),
): ChannelCreate | null {
  // Rounded down, nine o'clock would become a minute before nine.
  const delay = scheduledAt ? Math.ceil((Date.parse(scheduledAt) - now) / 1000) : 0;
  if (scheduledAt && delay <= 0) return null;
  return {
    type: 'portal',
    target_id: targetId,
    include_source: includeSource,
    post_immediately: publishNow && !scheduledAt,
    delay_seconds: delay,
  };
}
