/*
 * Defines the data of stories: the preview and upload requests, their replies, the stored story,
 * its counters and its viewers. The upload request extends the preview request, so both check the
 * picture in the same way. Types of requests come from `z.input`, where fields with a default may
 * be omitted; types of replies come from `z.infer`, where they are present. `storyReader.ts` reads
 * some of these replies without zod and repeats their defaults, so a change here has to be made
 * there too.
 */
import { z } from 'zod';
import { BaseSchema } from '@/records/base';
import { dateTimeOrNull, numberOrNull, orNewer, text, textOrNull } from '@/records/fields';
import { lazyObject } from '@/records/lazyObject';
import { STORY_LINK_TEXTS, STORY_TITLE_MAX } from '@/records/posts/storyTexts';

/**
 * The keys come from the table of button texts, so a text added there is accepted here as well.
 */
export const StoryLinkTextSchema = z.enum(STORY_LINK_TEXTS.map(({ key }) => key));

/** Published alone, or together with a wall post. */
export const StoryKindSchema = z.enum(['pure', 'companion']);

/** The VK key that publishes a story. */
export const StoryTokenKindSchema = z.enum(['user', 'community']);

const storyPhotoUrl = () =>
  z
    .string()
    .min(1)
    .max(2048)
    .refine(
      (url) => /^https?:\/\//.test(url) || (url.startsWith('/uploads/') && !/\.\.|\\/.test(url)),
      'photo_url must be http(s) or /uploads/<file>',
    );

/**
 * An empty text becomes null before the checks, because the pattern would refuse it. After the
 * scheme the pattern wants at least one character of a host, and no whitespace anywhere.
 */
const storyLinkUrl = () =>
  z.preprocess(
    (url) => (url === '' ? null : url),
    z
      .string()
      .max(2048)
      .regex(/^https?:\/\/[^\s/?#]+\S*$/, 'link_url must be http(s)')
      .nullish(),
  );

export const StoryPreviewRequestSchema = lazyObject(() => ({
  group_id: z.string().min(1).max(255),
  photo_url: storyPhotoUrl(),
  title: textOrNull(STORY_TITLE_MAX),
  link_text: StoryLinkTextSchema.nullable().default(null),
}));
export type StoryPreviewRequest = z.input<typeof StoryPreviewRequestSchema>;

export const StoryPreviewResponseSchema = lazyObject(() => ({
  image_base64: z.string(),
  width: z.int().default(540),
  height: z.int().default(960),
}));
export type StoryPreviewResponse = z.infer<typeof StoryPreviewResponseSchema>;

/**
 * The outer `optional` keeps an absent `link_url` absent, whereas an empty one arrives as null.
 */
export const StoryUploadRequestSchema = lazyObject(() => ({
  ...StoryPreviewRequestSchema.shape,
  link_url: storyLinkUrl().optional(),
  garage_item_id: z.guid().nullable().default(null),
}));
export type StoryUploadRequest = z.input<typeof StoryUploadRequestSchema>;

/** The outcome of a story in one community; `link_dropped`: VK has published it without its link button. */
export const StoryPublishResultSchema = lazyObject(() => ({
  group_id: z.string(),
  ok: z.boolean(),
  story_id: textOrNull(),
  owner_id: numberOrNull(),
  error: textOrNull(),
  hint: textOrNull(),
  code: textOrNull(),
  link_dropped: z.boolean().default(false),
}));
export type StoryPublishResult = z.infer<typeof StoryPublishResultSchema>;

/** A counter of a story, shown only while `state` is "on" and VK sends a `count`. */
export const StoryStatSchema = lazyObject(() => ({
  count: numberOrNull(),
  state: text().default('off'),
}));
export type StoryStat = z.infer<typeof StoryStatSchema>;

/**
 * `prefault` sends `{}` through the counter's schema, so a missing counter gets its state `off`;
 * `default` would hand out the bare `{}` unparsed.
 */
export const StoryStatsSchema = lazyObject(() => ({
  views: StoryStatSchema.prefault({}),
  replies: StoryStatSchema.prefault({}),
  answer: StoryStatSchema.prefault({}),
  shares: StoryStatSchema.prefault({}),
  subscribers: StoryStatSchema.prefault({}),
  bans: StoryStatSchema.prefault({}),
  open_link: StoryStatSchema.prefault({}),
}));
export type StoryStats = z.infer<typeof StoryStatsSchema>;

export const StoryReadSchema = lazyObject(() => ({
  ...BaseSchema.shape,
  group_id: z.string(),
  vk_owner_id: z.number(),
  vk_story_id: z.number(),
  kind: orNewer(StoryKindSchema),
  garage_item_id: z.guid().nullable().default(null),
  vk_post_id: textOrNull(),
  title: textOrNull(),
  link_text: textOrNull(),
  link_url: textOrNull(),
  photo_url: textOrNull(),
  published_at: z.iso.datetime(),
  expires_at: z.iso.datetime(),
  stats: StoryStatsSchema.prefault({}),
  stats_updated_at: dateTimeOrNull(),
  deleted_at: dateTimeOrNull(),
  delete_reason: textOrNull(),
  access_key: textOrNull(),
  vk_url: text().default(''),
}));
export type Story = z.infer<typeof StoryReadSchema>;

export const StoryViewerSchema = lazyObject(() => ({
  user_id: z.number(),
  first_name: text().default(''),
  last_name: text().default(''),
  photo_100: textOrNull(),
  is_liked: z.boolean().default(false),
}));
export type StoryViewer = z.infer<typeof StoryViewerSchema>;
