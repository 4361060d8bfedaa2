import { isDeepEqual } from '@/core/isDeepEqual';
import { type GarageItem, type GarageUpdate, GarageUpdateSchema } from '@/records/posts/garage';

// What a change makes of a post, and whether the service has it: a reply can get lost, and others change it too.

// A record names these two differently from a change.
const RECORD_NAMES: Record<string, string> = { text: 'post_text', attachments: 'post_attachments' };
const recordName = (key: string) => RECORD_NAMES[key] ?? key;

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
export const wouldPublishAgain = (item: GarageItem, patch: GarageUpdate) =>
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

const SERVICE_FIELDS = ['status', 'publish_warning', 'source_template'];

/** What users write in a post, by the record's names. */
export const contentNames = () =>
  Object.keys(GarageUpdateSchema.shape)
    .filter((key) => !SERVICE_FIELDS.includes(key))
    .map(recordName);

/** The post as the service will leave it. */
export const withPatch = (item: GarageItem, patch: GarageUpdate): GarageItem =>
  applyGaragePatch(item, patch, item.updated_at);

/** The post with changes that are not on their way: what the service alone decides stays as it is. */
export function withEdits(item: GarageItem, patch: GarageUpdate): GarageItem {
  const { status, fail_reason, publish_warning } = item;
  // A time that was refused makes no timed post.
  return { ...withPatch(item, patch), status, fail_reason, publish_warning };
}

/** What has reached the service some other way need not be sent again. */
export function omitApplied(patch: GarageUpdate, item: GarageItem): GarageUpdate {
  const stored = item as Record<string, unknown>;
  return Object.fromEntries(
    Object.entries(patch).filter(([key, value]) => !isSameValue(stored[recordName(key)], value)),
  );
}

/** The post has every value of the patch. */
export const isApplied = (patch: GarageUpdate, item: GarageItem) =>
  isEmptyPatch(omitApplied(patch, item));

export const isEmptyPatch = (patch: object) => Object.keys(patch).length === 0;

const TIMESTAMP = /^\d{4}-\d\d-\d\dT[\d:.]+(?:Z|[+-]\d\d:\d\d)$/;

// The service may write the same moment in another way.
const comparable = (value: unknown) =>
  typeof value === 'string' && TIMESTAMP.test(value) ? Date.parse(value) : (value ?? null);

/** Two values of a field mean the same; none is as good as null. */
export const isSameValue = (a: unknown, b: unknown) => isDeepEqual(comparable(a), comparable(b));
