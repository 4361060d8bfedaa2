/*
 * Readers that turn loose service replies into typed records. Each pairs a test of what a reply
 * must contain with a table that gives a fallback value or a conversion per field. The tests ask
 * for no more than the record cannot do without, so a reply that lacks a lesser field is still
 * usable.
 */
import type { CreatedProduct, MarketCategory } from '@/post/media/CommunityApi';
import type { Neighbor, Neighbors } from '@/post/neighbors/neighborLines';
import type { PostAttachment } from '@/records/posts/postFields';
import type { TrashItem } from '@/records/posts/trash';
import type { QueuedVkPost } from '@/records/posts/vkQueue';
import { hasId, objects, recordReader, texts } from '@/records/recordReader';
import type { BatchResult, SchedulePreview } from './GarageApi';

/**
 * Both ids are needed to identify the post, so a missing or zero one fails the test.
 */
export const readQueuedPost = recordReader<QueuedVkPost>(
  ({ owner_id, vk_id }) => owner_id && vk_id,
  {
    vk_id: 0,
    owner_id: 0,
    text: '',
    attachments: objects<PostAttachment>(),
    date: null,
    source: 'suggested',
    group_name: '',
    // The id may come as a number: 123 becomes "123", and null becomes an empty string.
    group_id: (id) => String(id ?? ''),
    from_id: 0,
    from_name: '',
    from_photo: '',
    // Nothing but a literal `true` marks an ad; 1 or "true" gives false.
    marked_as_ads: (isAd) => isAd === true,
  },
);

export const readTrashItem = recordReader<TrashItem>(({ id, entity_type }) => id && entity_type, {
  id: '',
  entity_type: 'garage',
  name: '',
  details: null,
  deleted_at: '',
});

/**
 * One of the two counts is enough, since each kind of garage reports its own. A count of 0 passes,
 * because the test is against `undefined` and not for truth: `{ deleted_count: 0 }` is accepted
 * and `{}` is not.
 */
export const readBatchResult = recordReader<BatchResult>(
  ({ trashed_count, deleted_count }) => (trashed_count ?? deleted_count) !== undefined,
  { trashed_count: 0, deleted_count: 0, skipped_ids: texts },
);

/**
 * An error without dates is a valid preview, and so is an empty list of dates.
 */
export const readSchedulePreview = recordReader<SchedulePreview>(
  ({ dates, error }) => Array.isArray(dates) || error,
  { dates: texts, count: 0, error: null },
);

export const readVkObject = recordReader<{ vk_ref: string }>(({ vk_ref }) => vk_ref, {
  vk_ref: '',
});

export const readProduct = recordReader<CreatedProduct>(({ vk_ref }) => vk_ref, {
  vk_ref: '',
  name: '',
  price: null,
});

export const readMarketPhoto = recordReader<{ photo_id: number }>(({ photo_id }) => photo_id, {
  photo_id: 0,
});

export const readCategory = recordReader<MarketCategory>(({ id }) => id, { id: 0, name: '' });

const readNeighbor = recordReader<Neighbor>(hasId, {
  id: '',
  text: '',
  datetime: null,
  status: '',
});

/**
 * Accepts any reply, because a post without neighbours on either side is normal.
 */
export const readNeighbors = recordReader<Neighbors>(() => true, {
  // A neighbour that cannot be read becomes null, the contract's sign for "none", and does not
  // spoil the other side.
  before: (post) => readNeighbor(post) ?? null,
  after: (post) => readNeighbor(post) ?? null,
});
