import { z } from 'zod';
import { BaseSchema } from '@/records/base';
import { numberOrNull, open, text, textOrNull } from '@/records/fields';
import { lazyObject } from '@/records/lazyObject';
import {
  ordFields,
  PhotoLayoutSchema,
  type PostAttachment,
  RECORD_TEXT_MAX,
  storyFields,
} from '@/records/posts/postFields';
import { StoryPublishResultSchema } from '@/records/posts/story';

export const ChannelTypeEnum = z.enum(['portal', 'forum', 'tg_group']);

/** Where and when a post is published: at once, after a delay, or, with neither, by hand from the garage. */
export const ChannelCreateSchema = lazyObject(() => ({
  type: ChannelTypeEnum,
  target_id: z.string().min(1).max(255),
  include_source: z.boolean().default(false),
  post_immediately: z.boolean().default(true),
  delay_seconds: z.int().min(0).default(0),
}));
export type ChannelCreate = z.input<typeof ChannelCreateSchema>;

export const ChannelConfigSchema = lazyObject(() => ({
  ...BaseSchema.shape,
  ...ChannelCreateSchema.shape,
}));
export type Channel = z.infer<typeof ChannelConfigSchema>;

export const AD_WITHOUT_STORY_TEXT = 'Истории к рекламе — в следующей версии';

export const PostCreateSchema = lazyObject(() => ({
  text: z.string().max(RECORD_TEXT_MAX, 'Post text must be at most 65536 characters'),
  attachments: z.array(open<PostAttachment>()).default([]),
  channels: z.array(ChannelCreateSchema).min(1, 'At least one channel is required'),
  source_url: textOrNull(2048),
  source_template: textOrNull(512),
  source_group_name: textOrNull(512),
  is_ad: z.boolean().default(false),
  ...ordFields(),
  close_comments: z.boolean().default(false),
  mute_notifications: z.boolean().default(false),
  signed: z.boolean().default(false),
  copyright: textOrNull(2048),
  geo_lat: numberOrNull(),
  geo_lng: numberOrNull(),
  auto_comment_text: textOrNull(2048),
  auto_comment_attachments: z.array(open<PostAttachment>()).nullable().default(null),
  photo_layout: PhotoLayoutSchema.nullable().default(null),
  watermark_enabled: z.boolean().nullable().default(null),
  watermark_text: textOrNull(100),
  ...storyFields(),
  client_request_id: z.guid().nullish(),
}))
  .refine(({ is_ad, story_enabled, story_only }) => !is_ad || !(story_enabled || story_only), {
    path: ['is_ad'],
    message: AD_WITHOUT_STORY_TEXT,
  })
  // A story without a post needs no text.
  .refine(({ text, story_only }) => story_only || text.trim(), {
    path: ['text'],
    message: 'Post text must not be empty or whitespace-only',
  });
export type PostCreate = z.input<typeof PostCreateSchema>;

export const PostReadSchema = lazyObject(() => ({
  ...BaseSchema.shape,
  text: text(RECORD_TEXT_MAX),
  attachments: z.array(open<PostAttachment>()).default([]),
  channels: z.array(ChannelConfigSchema).default([]),
  source_url: textOrNull(2048),
  source_group_name: textOrNull(512),
  sent_to: z.array(z.string()).default([]),
  publish_errors: z.array(z.string()).default([]),
  publish_warnings: z.array(z.string()).default([]),
  garage_item_ids: z.array(z.string()).default([]),
  garage_item_revisions: z.record(z.string(), z.int().min(0)).optional(),
  vk_post_ids: z.array(z.number()).default([]),
  stories: z.array(StoryPublishResultSchema).default([]),
}));
export type Post = z.infer<typeof PostReadSchema>;
