import { isSame } from '@/core/isSame';
import { type GarageItem, type GarageUpdate, GarageUpdateSchema } from '@/records/posts/garage';
import { applyGaragePatch, recordName } from './garageUpdate';

// A post of a garage, as something that several people and the service itself change.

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
export function withoutLanded(patch: GarageUpdate, item: GarageItem): GarageUpdate {
  const stored = item as Record<string, unknown>;
  return Object.fromEntries(
    Object.entries(patch).filter(([key, value]) => !isSameValue(stored[recordName(key)], value)),
  );
}

/** The post has every value of the patch. */
export const hasLanded = (patch: GarageUpdate, item: GarageItem) =>
  isEmptyPatch(withoutLanded(patch, item));

export const isEmptyPatch = (patch: object) => Object.keys(patch).length === 0;

const TIMESTAMP = /^\d{4}-\d\d-\d\dT[\d:.]+(?:Z|[+-]\d\d:\d\d)$/;

// The service may write the same moment in another way.
const comparable = (value: unknown) =>
  typeof value === 'string' && TIMESTAMP.test(value) ? Date.parse(value) : (value ?? null);

/** Two values of a field mean the same; none is as good as null. */
export const isSameValue = (a: unknown, b: unknown) => isSame(comparable(a), comparable(b));
