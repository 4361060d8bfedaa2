import { z } from 'zod';
import { text, textOrNull } from '@/records/fields';
import { StoryLinkTextSchema } from '@/records/posts/story';

export const RECORD_TEXT_MAX = 65536;
/** VK's limit for a post. */
export const POST_TEXT_MAX = 16_384;

/** One attachment of a post, a garage item, a template or a draft. */
export type PostAttachment = {
  type: 'photo' | 'video' | 'doc' | 'audio' | 'link' | 'poll' | 'market';
  url?: string;
  title?: string;
  ext?: string;
  /** Whole seconds. */
  duration?: number;
  preview_url?: string;
  is_short_video?: boolean;
  /** The VK object: kind, owner id, "_", object id. */
  vk_ref?: string;
  answers_count?: number;
};

export const PhotoLayoutSchema = z.enum(['grid', 'carousel']);
export type PhotoLayout = z.infer<typeof PhotoLayoutSchema>;

/** The limits of an ad's typed fields. */
export const ORD_TEXT_MAX = {
  ord_kktu_code: 20,
  ord_advertiser_name: 255,
  ord_advertiser_inn: 20,
  ord_contract_number: 100,
  ord_contract_amount: 30,
} as const;

/** The fields of an ad post for the registry of advertisements. */
export const ordFields = () => ({
  ord_self_promotion: z.boolean().default(false),
  ord_kktu_code: textOrNull(ORD_TEXT_MAX.ord_kktu_code),
  ord_advertiser_name: textOrNull(ORD_TEXT_MAX.ord_advertiser_name),
  ord_advertiser_inn: textOrNull(ORD_TEXT_MAX.ord_advertiser_inn),
  ord_advertiser_type: textOrNull(10),
  ord_contract_number: textOrNull(ORD_TEXT_MAX.ord_contract_number),
  ord_contract_date: textOrNull(10),
  ord_contract_amount: textOrNull(ORD_TEXT_MAX.ord_contract_amount),
  ord_delete_at: z.iso.datetime({ offset: true }).nullable().default(null),
  ord_target_urls: z.array(z.string()).nullable().default(null),
});

/** The story that is published with a post, or (`story_only`) instead of it. */
export const storyFields = () => ({
  story_enabled: z.boolean().default(false),
  story_title: textOrNull(120),
  story_link_text: StoryLinkTextSchema.default('read'),
  story_photo_url: textOrNull(2048),
  story_only: z.boolean().default(false),
  story_link_enabled: z.boolean().default(true),
  story_link_url: textOrNull(2048),
});

/** The fields of a post that a patch may have, without defaults. */
export const changeFields = () => ({
  scheduled_at: z.iso.datetime().nullable(),
  text: text(RECORD_TEXT_MAX),
  source_url: text(2048).nullable(),
  source_group_name: text(512).nullable(),
  include_source: z.boolean(),
  pin_no_expire: z.boolean(),
  is_ad: z.boolean(),
  replace_previous: z.boolean(),
  ord_self_promotion: z.boolean(),
  ord_kktu_code: text(ORD_TEXT_MAX.ord_kktu_code).nullable(),
  ord_advertiser_name: text(ORD_TEXT_MAX.ord_advertiser_name).nullable(),
  ord_advertiser_inn: text(ORD_TEXT_MAX.ord_advertiser_inn).nullable(),
  ord_advertiser_type: text(10).nullable(),
  ord_contract_number: text(ORD_TEXT_MAX.ord_contract_number).nullable(),
  ord_contract_date: text(10).nullable(),
  ord_contract_amount: text(ORD_TEXT_MAX.ord_contract_amount).nullable(),
  ord_delete_at: z.iso.datetime().nullable(),
  ord_target_urls: z.array(z.string()).nullable(),
  copyright: text(500).nullable(),
  close_comments: z.boolean(),
  mute_notifications: z.boolean(),
  signed: z.boolean(),
  geo_lat: z.number().nullable(),
  geo_lng: z.number().nullable(),
  is_pinned: z.boolean(),
  auto_comment_text: text(2048).nullable(),
  photo_layout: PhotoLayoutSchema.nullable(),
  watermark_enabled: z.boolean().nullable(),
  watermark_text: text(100).nullable(),
  story_enabled: z.boolean(),
  story_title: text(120).nullable(),
  story_link_text: StoryLinkTextSchema,
  story_photo_url: text(2048).nullable(),
  story_only: z.boolean(),
  story_link_enabled: z.boolean(),
  story_link_url: text(2048).nullable(),
});
