import { type RecordKind, writeStatesOf } from '@/core/revisions/writeState';
import { type GarageItem, type GarageUpdate, GarageUpdateSchema } from '@/records/posts/garage';
import { applyGaragePatch, recordName } from './garageUpdate';

const SERVICE_FIELDS = ['status', 'publish_warning', 'source_template'];

const apply = (item: GarageItem, patch: GarageUpdate) =>
  applyGaragePatch(item, patch, item.updated_at);

/** A post of a garage, as something that several people and the service itself change. */
export const garageRecord: RecordKind<GarageItem, GarageUpdate> = {
  revisionOf: ({ edit_rev }) => edit_rev,
  apply,
  lay(item, patch) {
    const { status, fail_reason, publish_warning } = item;
    // A time that was refused makes no timed post.
    return { ...apply(item, patch), status, fail_reason, publish_warning };
  },
  nameOf: recordName,
  contentNames: () =>
    Object.keys(GarageUpdateSchema.shape)
      .filter((key) => !SERVICE_FIELDS.includes(key))
      .map(recordName),
  stateNames: ['status'],
};

export const {
  /** The post as the user wants it: his changes laid over the stored version, saved or not. */
  edited: editedItem,
  /** The post has every value of the patch. */
  hasLanded,
} = writeStatesOf(garageRecord);
