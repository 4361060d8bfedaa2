import { hasId, objects, recordReader, texts } from '@/records/recordReader';
import type { PostAttachment } from './postFields';
import type { Post } from './posts';
import type { StoryPublishResult } from './story';

const objectOrNone = (value: unknown) =>
  value !== null && typeof value === 'object' ? (value as Record<string, number>) : undefined;

/** Reads the service's reply to a new post. */
export const readPost = recordReader<Post>(hasId, {
  id: '',
  created_at: '',
  updated_at: '',
  is_deleted: false,
  text: '',
  attachments: objects<PostAttachment>(),
  channels: objects(),
  source_url: null,
  source_group_name: null,
  sent_to: texts,
  publish_errors: texts,
  publish_warnings: texts,
  garage_item_ids: texts,
  garage_item_revisions: objectOrNone,
  vk_post_ids: (ids) => (Array.isArray(ids) ? ids : []),
  stories: objects<StoryPublishResult>(),
});
