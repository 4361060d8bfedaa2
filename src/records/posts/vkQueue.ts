import { z } from 'zod';
import {
  dateTimeOrNull,
  limitedList,
  open,
  openMap,
  orNewer,
  text,
  textOrNull,
} from '@/records/fields';
import { lazyObject } from '@/records/lazyObject';
import { GarageItemSchema } from './garage';
import { type PostAttachment, RECORD_TEXT_MAX } from './postFields';
import { StoryLinkTextSchema, StoryPublishResultSchema } from './story';

const VK_POST_TEXT_MAX = 16384;

/** VK's queue in which a post waits: proposed by a visitor, or postponed by VK's own timer. */
export const VkPostSourceEnum = z.enum(['suggested', 'postponed']);

/** `owner_id` is negative for a community; `from_…` is the author of a suggested post. */
export const VkPostSchema = lazyObject(() => ({
  vk_id: z.int(),
  owner_id: z.int(),
  text: text(VK_POST_TEXT_MAX).default(''),
  attachments: z.array(open<PostAttachment>()).default([]),
  date: dateTimeOrNull(),
  source: orNewer(VkPostSourceEnum),
  group_name: text().default(''),
  group_id: text().default(''),
  from_id: z.int().default(0),
  from_name: text().default(''),
  from_photo: text().default(''),
  marked_as_ads: z.boolean().optional(),
}));
export type QueuedVkPost = z.infer<typeof VkPostSchema>;

/** The post's id in VK, which the garage item of the same post has as `vk_post_id`. */
export const vkPostId = ({ owner_id, vk_id }: Pick<QueuedVkPost, 'owner_id' | 'vk_id'>) =>
  `${owner_id}_${vk_id}`;

/** `publish_date` is in Unix seconds, `attachments` are VK references. */
export const VkPostActionSchema = lazyObject(() => ({
  text: text(VK_POST_TEXT_MAX).optional(),
  publish_date: z.int().optional(),
  attachments: z.array(z.string()).optional(),
  signed: z.boolean().optional(),
}));
export type VkPostAction = z.infer<typeof VkPostActionSchema>;

/** The story published together with an approved post. */
export const StoryCompanionRequestSchema = lazyObject(() => ({
  text: text(RECORD_TEXT_MAX).default(''),
  attachments: z.array(open<PostAttachment>()).default([]),
  title: textOrNull(120),
  link_text: StoryLinkTextSchema.default('read'),
  photo_url: z.string().min(1).max(2048),
}));

/** Null keeps what the visitor has suggested. Without a `publish_date` (Unix seconds) the post goes out at once. */
export const ApproveRequestSchema = lazyObject(() => ({
  publish_date: z.int().nullable().default(null),
  signed: z.boolean().nullable().default(null),
  story: StoryCompanionRequestSchema.nullable().default(null),
  text: textOrNull(VK_POST_TEXT_MAX),
  attachments: z.array(z.string()).nullable().default(null),
}));
export type ApproveRequest = z.input<typeof ApproveRequestSchema>;

export const ApproveResponseSchema = lazyObject(() => ({
  ok: z.boolean().default(true),
  post_id: z.int().nullable().default(null),
  scheduled: z.boolean().default(false),
  garage_item_id: z.guid().nullable().default(null),
  story: StoryPublishResultSchema.nullable().default(null),
}));
export type ApproveResponse = z.infer<typeof ApproveResponseSchema>;

/** A postponed post can only move into the garage if VK won't publish it within these seconds. */
export const TO_GARAGE_MIN_LEAD_SEC = 300;

export const VkToGarageKindSchema = VkPostSourceEnum;

export const VkToGarageRequestSchema = lazyObject(() => ({
  kind: VkToGarageKindSchema,
  text: textOrNull(VK_POST_TEXT_MAX),
  attachments: limitedList(z.union([z.string(), openMap()]), 10)
    .nullable()
    .default(null),
  scheduled_at: z.int().nullable().default(null),
  signed: z.boolean().nullable().default(null),
}));
export type VkToGarageRequest = z.input<typeof VkToGarageRequestSchema>;

export const VkToGarageResponseSchema = lazyObject(() => ({
  garage_item_id: z.guid(),
  item: GarageItemSchema.nullable().default(null),
  video_link_only: z.boolean().default(false),
}));

export const VkToGarageErrorCodeSchema = z.enum([
  'gone',
  'too_late',
  'unsupported',
  'no_access',
  'in_progress',
  'vk_delete_failed',
  'empty',
  'media_failed',
  'bad_time',
  'vk_error',
]);
