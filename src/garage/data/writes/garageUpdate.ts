import type { GarageItem, GarageUpdate } from '@/records/posts/garage';

// A record names these two differently from a change.
const RECORD_NAMES: Record<string, string> = { text: 'post_text', attachments: 'post_attachments' };
export const recordName = (key: string) => RECORD_NAMES[key] ?? key;

const CARRIED_KEYS = ['text', 'attachments', 'source_url', 'source_group_name', 'source_template'];

const isAwaited = ({ status }: Partial<GarageItem>) =>
  status === 'scheduled' || status === 'queued';

/** The item as the change will leave it. */
export function applyGaragePatch(item: GarageItem, patch: GarageUpdate, now: string): GarageItem {
  const changes = Object.entries(patch).map(([key, value]) => [recordName(key), value]);
  const next: GarageItem = { ...item, ...Object.fromEntries(changes), updated_at: now };
  if (patch.scheduled_at !== undefined && patch.status === undefined) {
    next.status = patch.scheduled_at ? 'scheduled' : 'pending';
  }
  return isAwaited(next) ? { ...next, fail_reason: null, publish_warning: null } : next;
}

/** What has gone out would go out again. */
export const makesUnsent = (item: GarageItem, patch: GarageUpdate) =>
  item.status === 'sent' && applyGaragePatch(item, patch, '').status !== 'sent';

/** The service carries a root's new content over to the posts of its series that are still to come. */
export function changesSeries(
  reply: GarageItem,
  patch: GarageUpdate,
  items: GarageItem[],
): boolean {
  if (reply.parent_id || !Object.keys(patch).some((key) => CARRIED_KEYS.includes(key)))
    return false;
  return items.some(
    (item) =>
      item.parent_id === reply.id &&
      isAwaited(item) &&
      item.scheduled_at !== null &&
      Date.parse(item.scheduled_at) > Date.now(),
  );
}
