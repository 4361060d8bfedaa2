import type { ChannelCreate } from '@/records/posts/posts';
import { secondsUntil } from '@/ui/format/scheduleDates';
import type { LinkSlot } from './LinkSlot';

type Options = { publishNow: boolean };

/** Where and when the post of a slot goes; null when its time has passed. */
export function buildSlotChannel(
  { scheduledAt, includeSource }: Pick<LinkSlot, 'scheduledAt' | 'includeSource'>,
  targetId: string,
  { publishNow }: Options,
  now = Date.now(),
): ChannelCreate | null {
  const delay = scheduledAt ? secondsUntil(scheduledAt, now) : 0;
  if (scheduledAt && delay <= 0) return null;
  return {
    type: 'portal',
    target_id: targetId,
    include_source: includeSource,
    post_immediately: publishNow && !scheduledAt,
    delay_seconds: delay,
  };
}
