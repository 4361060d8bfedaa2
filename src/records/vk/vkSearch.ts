import { z } from 'zod';
import { text, textOrNull } from '@/records/fields';
import { lazyObject } from '@/records/lazyObject';

/** `url` is that of the preview picture, `duration` is in seconds. */
export const VideoPreviewSchema = lazyObject(() => ({
  url: text().default(''),
  duration: z.int().default(0),
  title: text().default(''),
}));
export type VideoPreview = z.infer<typeof VideoPreviewSchema>;

/** A post that the service has found on VK. Only `owner_id` and `post_id` together are unique. */
export const VkSearchResultSchema = lazyObject(() => ({
  owner_id: z.int(),
  post_id: z.int(),
  owner_name: text(255).default(''),
  owner_avatar_url: textOrNull(),
  text: text().default(''),
  date: z.iso.datetime(),
  photos: z.array(z.string()).default([]),
  video_previews: z.array(VideoPreviewSchema).default([]),
  attachment_counts: z.record(z.string(), z.int()).default({}),
  likes: z.int().default(0),
  reposts: z.int().default(0),
  comments: z.int().default(0),
  views: z.int().default(0),
  post_url: text(2048).default(''),
}));
export type VkSearchResult = z.infer<typeof VkSearchResultSchema>;

/** `next_from` is the cursor of the next page; null when there is none. */
export const VkSearchResponseSchema = lazyObject(() => ({
  results: z.array(VkSearchResultSchema).default([]),
  total_count: z.int().default(0),
  keyword: text().default(''),
  next_from: textOrNull(),
}));
export type VkSearchResponse = z.infer<typeof VkSearchResponseSchema>;
