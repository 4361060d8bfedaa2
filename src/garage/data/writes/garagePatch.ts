import { isDeepEqual } from '@/core/isDeepEqual';
import { type GarageItem, type GarageUpdate, GarageUpdateSchema } from '@/records/posts/garage';
import { serviceNow } from '@/records/serviceClock';

// Applies changes to a post on this device, and tells which of them the service already has.

// These two fields have other names in the post than in the request that changes them.
const RECORD_NAMES: Record<string, string> = { text: 'post_text', attachments: 'post_attachments' };
const toRecordName = (key: string) => RECORD_NAMES[key] ?? key;

const SERIES_KEYS = ['text', 'attachments', 'source_url', 'source_group_name', 'source_template'];

/** The post goes out by itself. */
export const isAwaited = ({ status }: Partial<GarageItem>) =>
  status === 'scheduled' || status === 'queued';

/** Its time has come, so the service publishes it right now. */
export const isDue = (item: GarageItem) =>
  isAwaited(item) && Date.parse(item.scheduled_at ?? '') <= serviceNow();

/** The post with the change, for an optimistic update. */
export function applyGaragePatch(item: GarageItem, patch: GarageUpdate, now: string): GarageItem {
  const changes = Object.entries(patch).map(([key, value]) => [toRecordName(key), value]);
  const next: GarageItem = { ...item, ...Object.fromEntries(changes), updated_at: now };
  if (patch.scheduled_at !== undefined && patch.status === undefined) {
    next.status = patch.scheduled_at ? 'scheduled' : 'pending';
  }
  return isAwaited(next) ? { ...next, fail_reason: null, publish_warning: null } : next;
}

/** True if the patch would put a published post back into the queue, which publishes it twice. */
export const wouldPublishAgain = (item: GarageItem, patch: GarageUpdate) =>
  item.status === 'sent' && applyGaragePatch(item, patch, '').status !== 'sent';

/** The service copies the new content of a root to the posts of its series that are still to come. */
export function changesSeries(
  reply: GarageItem,
  patch: GarageUpdate,
  items: GarageItem[],
): boolean {
  if (reply.parent_id || !Object.keys(patch).some((key) => SERIES_KEYS.includes(key))) return false;
  return items.some(
    (item) =>
      item.parent_id === reply.id &&
      isAwaited(item) &&
      item.scheduled_at !== null &&
      Date.parse(item.scheduled_at) > serviceNow(),
  );
}

const SERVICE_FIELDS = ['status', 'publish_warning', 'source_template'];

/** The fields that users edit, by their names in the post. */
export const getContentFields = () =>
  Object.keys(GarageUpdateSchema.shape)
    .filter((key) => !SERVICE_FIELDS.includes(key))
    .map(toRecordName);

/** The post with a change that is being sent. */
export const withPatch = (item: GarageItem, patch: GarageUpdate): GarageItem =>
  applyGaragePatch(item, patch, item.updated_at);

/** The post with changes that are not being sent: what only the service sets, such as the status, stays. */
export function withEdits(item: GarageItem, patch: GarageUpdate): GarageItem {
  const { status, fail_reason, publish_warning } = item;
  // So a refused time doesn't make the post look scheduled.
  return { ...withPatch(item, patch), status, fail_reason, publish_warning };
}

/** The patch without the fields that the service already has. */
export function omitApplied(patch: GarageUpdate, item: GarageItem): GarageUpdate {
  const stored = item as Record<string, unknown>;
  return Object.fromEntries(
    Object.entries(patch).filter(([key, value]) => !isSameValue(stored[toRecordName(key)], value)),
  );
}

/** The post has every value of the patch. */
export const isApplied = (patch: GarageUpdate, item: GarageItem) =>
  isEmptyPatch(omitApplied(patch, item));

export const isEmptyPatch = (patch: object) => Object.keys(patch).length === 0;

const TIMESTAMP = /^\d{4}-\d\d-\d\dT[\d:.]+(?:Z|[+-]\d\d:\d\d)$/;

// The service may write the same moment in another timestamp format.
const toComparable = (value: unknown) =>
  typeof value === 'string' && TIMESTAMP.test(value) ? Date.parse(value) : (value ?? null);

/** Compares two values of a field: timestamps by their moment, undefined as null. */
export const isSameValue = (a: unknown, b: unknown) =>
  isDeepEqual(toComparable(a), toComparable(b));
