import type { Story } from '@/records/posts/story';
import { serviceNow } from '@/records/serviceClock';

type StoryStatus = { kind: 'deleted' | 'expired' | 'active'; label: string };

const MINUTE_MS = 60_000;
const HOUR_MS = 60 * MINUTE_MS;

/** Whether a published story is still visible, and for how long. */
export function storyStatus(
  { deleted_at, expires_at }: Pick<Story, 'deleted_at' | 'expires_at'>,
  now: Date = new Date(serviceNow()),
): StoryStatus {
  if (deleted_at) return { kind: 'deleted', label: 'удалена' };
  const left = Date.parse(expires_at) - now.getTime();
  if (!(left > 0)) return { kind: 'expired', label: 'истекла' };
  const label =
    left >= HOUR_MS
      ? `ещё ${Math.floor(left / HOUR_MS)} ч`
      : `ещё ${Math.max(Math.floor(left / MINUTE_MS), 1)} мин`;
  return { kind: 'active', label };
}
