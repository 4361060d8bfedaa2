import type { GarageItem, GarageUpdate } from '@/records/garage';

type Fields = Record<string, unknown>;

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

/** What the service changes of its own accord together with the fields of the patch. */
function companionsOf(patch: GarageUpdate, reply: GarageItem): string[] {
  return [
    'updated_at',
    ...(patch.scheduled_at !== undefined && patch.status === undefined ? ['status'] : []),
    ...(isAwaited(reply) ? ['fail_reason', 'publish_warning'] : []),
    ...(patch.story_enabled !== undefined ? ['story_only', 'story_error'] : []),
    ...(patch.story_only !== undefined ? ['story_enabled', 'replace_previous'] : []),
    ...(patch.target_group !== undefined ? ['ord_content_hash'] : []),
  ];
}

/**
 * The listed item after a saved change. A newer revision stays as it is; and when others have written
 * into the list since, the reply brings only what this change was about.
 */
export function mergeGarageReply(
  item: GarageItem,
  reply: GarageItem,
  patch: GarageUpdate,
  isUntouched: boolean,
): GarageItem {
  if (item.edit_rev > reply.edit_rev) return item;
  if (isUntouched) return { ...item, ...reply };
  const companions = reply.edit_rev > item.edit_rev ? companionsOf(patch, reply) : [];
  const names = [...Object.keys(patch).map(recordName), ...companions];
  const record = reply as Fields;
  const taken = names.filter((name) => name in record).map((name) => [name, record[name]]);
  return { ...item, ...Object.fromEntries(taken), edit_rev: reply.edit_rev };
}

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
