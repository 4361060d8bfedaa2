/*
 * Validates the statistics of posts, comments, communities and publishing hours. Larger replies
 * nest the smaller records, so a bad entry fails the whole reply around it. Missing figures and
 * lists mostly become 0 and [], but what identifies a record, such as a post's `garage_item_id` or
 * a day's `date`, has to be present.
 */
import { z } from 'zod';
import { BaseSchema } from '@/records/base';
import { numberOrNull, openMap, text, textOrNull } from '@/records/fields';
import { lazyObject } from '@/records/lazyObject';

/**
 * The default steps in only for a missing value: undefined becomes 0, but null or the text "12"
 * fails.
 */
const figure = () => z.number().default(0);
const maps = () => z.array(openMap()).default([]);

/**
 * A post without its own text or attachments still reads as '' and []. Only `garage_item_id` has
 * neither a default nor a null form among the fields listed here.
 */
export const PostStatsItemSchema = lazyObject(() => ({
  ...BaseSchema.shape,
  garage_item_id: z.guid(),
  vk_post_id: textOrNull(),
  post_text: text().default(''),
  post_attachments: maps(),
  group_name: text().default(''),
  created_at: textOrNull(),
  views: figure(),
  likes: figure(),
  comments: figure(),
  reposts: figure(),
  reach_total: figure(),
  reach_subscribers: figure(),
  reach_viral: figure(),
  links: figure(),
  hide: figure(),
}));
export type PostStatsItem = z.infer<typeof PostStatsItemSchema>;

/**
 * `total` is not compared with the length of `items`, so { items: [], total: 40 } passes. One item
 * with a malformed `garage_item_id` makes the whole list fail, because z.array skips nothing.
 */
export const PostsListResponseSchema = lazyObject(() => ({
  ...BaseSchema.shape,
  items: z.array(PostStatsItemSchema).default([]),
  total: figure(),
}));

/** The figures are null until VK has sent them. */
export const PostStatsReadSchema = lazyObject(() => ({
  ...BaseSchema.shape,
  garage_item_id: z.guid(),
  views: numberOrNull(),
  likes: numberOrNull(),
  comments: numberOrNull(),
  reposts: numberOrNull(),
  reach_subscribers: numberOrNull(),
  reach_total: numberOrNull(),
  fetched_at: z.iso.datetime(),
}));

/**
 * Has fewer figures than an item of the posts list: the reach comes only as a total, without its
 * split into subscribers and viral.
 */
export const TopPostSchema = lazyObject(() => ({
  ...BaseSchema.shape,
  garage_item_id: z.guid(),
  post_text: text().default(''),
  post_attachments: maps(),
  group_name: text().default(''),
  vk_post_id: textOrNull(),
  created_at: textOrNull(),
  reach_total: figure(),
  views: figure(),
  likes: figure(),
  comments: figure(),
}));

/** `date` is in Unix seconds; `post_id` is VK's. */
export const TopCommentSchema = lazyObject(() => ({
  ...BaseSchema.shape,
  comment_id: figure(),
  post_id: figure(),
  text: text().default(''),
  date: figure(),
  author_name: text().default(''),
  author_photo_url: textOrNull(),
  likes: figure(),
  attachments: maps(),
  group_id: text().default(''),
  group_name: text().default(''),
  parent_post_text: text().default(''),
  vk_link: text().default(''),
}));

/**
 * `date` is taken as any string, with no check of its format. A day that carries nothing else
 * reads as a day of zeros.
 */
export const DayStatSchema = lazyObject(() => ({
  ...BaseSchema.shape,
  date: z.string(),
  posts: figure(),
  reach: figure(),
  likes: figure(),
  comments: figure(),
}));

/**
 * A missing `week_top_post` and an explicit null both end as null, so readers have one case to
 * handle. A post that is there but invalid fails the summary instead of turning into null.
 */
export const StatsSummarySchema = lazyObject(() => ({
  ...BaseSchema.shape,
  today_posts: figure(),
  today_reach: figure(),
  today_comments: figure(),
  week_top_post: TopPostSchema.nullable().default(null),
  days: z.array(DayStatSchema).default([]),
}));

export const CommunityDayStatSchema = lazyObject(() => ({
  ...BaseSchema.shape,
  date: z.string(),
  visitors: figure(),
  views: figure(),
  reach: figure(),
  reach_subscribers: figure(),
  subscribed: figure(),
  unsubscribed: figure(),
}));

/**
 * The totals are read as sent and not added up from `days`. `subscriber_delta` has no lower bound,
 * so a loss such as -12 passes.
 */
export const CommunityOverviewSchema = lazyObject(() => ({
  ...BaseSchema.shape,
  total_reach: figure(),
  total_visitors: figure(),
  total_views: figure(),
  subscriber_delta: figure(),
  days: z.array(CommunityDayStatSchema).default([]),
}));

export const DemographicsDataSchema = lazyObject(() => ({
  ...BaseSchema.shape,
  sex: maps(),
  age: maps(),
  cities: maps(),
  countries: maps(),
}));

/** The posts published within one hour of the day. */
export const HourBucketSchema = lazyObject(() => ({
  ...BaseSchema.shape,
  hour: z.int().min(0).max(23),
  avg_reach: figure(),
  avg_views: figure(),
  avg_likes: figure(),
  avg_comments: figure(),
  post_count: z.int().default(0),
}));
export type HourBucket = z.infer<typeof HourBucketSchema>;

/** `best_hours`: the best first. */
export const BestTimeResponseSchema = lazyObject(() => ({
  ...BaseSchema.shape,
  buckets: z.array(HourBucketSchema).default([]),
  best_hours: z.array(z.int()).default([]),
}));
export type BestTimeResponse = z.infer<typeof BestTimeResponseSchema>;
