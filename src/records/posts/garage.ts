import { z } from 'zod';
import { BaseSchema } from '@/records/base';
import { dateTimeOrNull, numberOrNull, open, orNewer, text, textOrNull } from '@/records/fields';
import { lazyObject } from '@/records/lazyObject';
import { GARAGE_STATUSES } from '@/records/posts/garageStatus';
import {
  changeFields,
  ordFields,
  PhotoLayoutSchema,
  type PostAttachment,
  RECORD_TEXT_MAX,
  storyFields,
} from '@/records/posts/postFields';

export const GarageStatusEnum = z.enum(GARAGE_STATUSES);
export type GarageStatus = z.infer<typeof GarageStatusEnum>;

export const InlineStatsSchema = lazyObject(() => ({
  views: numberOrNull(),
  likes: numberOrNull(),
  comments: numberOrNull(),
  reposts: numberOrNull(),
  reach_total: numberOrNull(),
}));
export type InlineStats = z.infer<typeof InlineStatsSchema>;

export const BotAnswerSchema = lazyObject(() => ({ question: z.string(), answer: z.string() }));

/** A post that waits in a garage, is scheduled from it or went out of it. */
export const GarageItemSchema = lazyObject(() => ({
  ...BaseSchema.shape,
  edit_rev: z.int().default(1),
  post_id: z.guid(),
  scheduled_at: dateTimeOrNull(),
  status: orNewer(GarageStatusEnum).default('pending'),
  fail_reason: textOrNull(1024),
  publish_warning: textOrNull(500),
  post_text: textOrNull(RECORD_TEXT_MAX),
  post_attachments: z.array(open<PostAttachment>()).default([]),
  target_group: textOrNull(),
  include_source: z.boolean().default(false),
  sent_to: z.array(z.string()).default([]),
  pin_no_expire: z.boolean().default(false),
  source_url: textOrNull(2048),
  source_group_name: textOrNull(512),
  vk_post_id: textOrNull(64),
  origin_vk_ref: textOrNull(64),
  origin_cleared_at: dateTimeOrNull(),
  parent_id: z.guid().nullable().default(null),
  is_ad: z.boolean().default(false),
  replace_previous: z.boolean().default(false),
  ...ordFields(),
  ord_delete_at: dateTimeOrNull(),
  erid: textOrNull(120),
  ord_creative_ext_id: textOrNull(128),
  ord_content_hash: textOrNull(64),
  ord_request_id: textOrNull(128),
  copyright: textOrNull(500),
  close_comments: z.boolean().default(false),
  mute_notifications: z.boolean().default(false),
  signed: z.boolean().default(false),
  geo_lat: numberOrNull(),
  geo_lng: numberOrNull(),
  is_pinned: z.boolean().default(false),
  auto_comment_text: textOrNull(2048),
  auto_comment_attachments: z.array(open<PostAttachment>()).nullable().default(null),
  photo_layout: PhotoLayoutSchema.nullable().default(null),
  watermark_enabled: z.boolean().nullable().default(null),
  watermark_text: textOrNull(100),
  ...storyFields(),
  story_error: textOrNull(),
  schedule_text: textOrNull(2048),
  bot_answers: z.array(BotAnswerSchema).nullable().default(null),
  bot_advertiser_incomplete: z.boolean().default(false),
  stats: InlineStatsSchema.nullable().default(null),
}));
export type GarageItem = z.infer<typeof GarageItemSchema>;

/** Creates a garage item for an existing post, which holds the text. */
export const GarageCreateSchema = lazyObject(() => ({
  post_id: z.guid(),
  scheduled_at: dateTimeOrNull(),
  status: GarageStatusEnum.default('pending'),
  photo_layout: PhotoLayoutSchema.nullable().default(null),
  ...storyFields(),
}));
export type GarageCreate = z.input<typeof GarageCreateSchema>;

/** A patch: only the fields that change. The composer also uses its keys to filter what it sends. */
export const GarageUpdateSchema = lazyObject(
  () =>
    z
      .object({
        ...changeFields(),
        status: GarageStatusEnum,
        attachments: z.array(open<PostAttachment>()),
        source_template: text(512).nullable(),
        target_group: z.string().nullable(),
        auto_comment_attachments: z.array(open<PostAttachment>()).nullable(),
        publish_warning: text(500).nullable(),
      })
      .partial().shape,
);
export type GarageUpdate = z.infer<typeof GarageUpdateSchema>;

/** `tz_offset_minutes` is what to add to the device's local time to reach UTC. */
export const ScheduleRequestSchema = lazyObject(() => ({
  garage_item_id: z.guid(),
  schedule_text: text(2048),
  is_ad: z.boolean().default(false),
  replace_previous: z.boolean().default(false),
  tz_offset_minutes: z.int().default(0),
}));
export type ScheduleRequest = z.input<typeof ScheduleRequestSchema>;

export const ScheduleValidateRequestSchema = lazyObject(() => ({
  schedule_text: text(2048),
  tz_offset_minutes: z.int().min(-840).max(840).nullish(),
}));
export type ScheduleValidateRequest = z.input<typeof ScheduleValidateRequestSchema>;
