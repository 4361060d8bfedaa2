/*
 * Describes a community's birthday greetings: the configuration, one run with its counts and
 * outcome, and the reply that joins the two. The configuration fills in what is missing, so `{}`
 * parses to greetings that are switched off, with a daily period at 09:00.
 */
import { z } from 'zod';
import { orNewer, text, textOrNull } from '@/records/fields';
import { lazyObject } from '@/records/lazyObject';

/** Every day, every three days, on Mondays, on the 1st of the month. */
export const BIRTHDAY_PERIODS = ['day', '3days', 'week', 'month'] as const;
export const BirthdayPeriodSchema = z.enum(BIRTHDAY_PERIODS);
export type BirthdayPeriod = z.infer<typeof BirthdayPeriodSchema>;

export const BIRTHDAY_TEXT_MAX = 500;
/**
 * `BirthdayConfigSchema` does not fill in this text; its own default for `text` is separate.
 */
export const BIRTHDAY_DEFAULT_TEXT = 'Поздравляем с днём рождения участников нашего сообщества! 🎉';
export const BIRTHDAY_NAMES_PER_POST = 50;
export const BIRTHDAY_MAX_POSTS_PER_RUN = 10;

/** A picture uploaded through the service. */
export const BIRTHDAY_IMAGE_URL_PATTERN =
  /^(?:https?:\/\/[^\s/]+)?\/uploads\/[0-9a-f]{32}\.(?:jpg|png|webp|gif|heic|heif)$/;

/**
 * `post_time` needs two digits for the hour: '09:00' passes, '9:00' and '24:00' do not. An
 * `image_url` other than null must satisfy both the pattern and the limit of 300 characters, host
 * included.
 */
export const BirthdayConfigSchema = lazyObject(() => ({
  enabled: z.boolean().default(false),
  period: BirthdayPeriodSchema.default('day'),
  post_time: z
    .string()
    .regex(/^(?:[01]\d|2[0-3]):[0-5]\d$/)
    .default('09:00'),
  text: text(BIRTHDAY_TEXT_MAX).default(''),
  anchor: textOrNull(),
  image_url: z.string().max(300).regex(BIRTHDAY_IMAGE_URL_PATTERN).nullable().default(null),
}));
export type BirthdayConfig = z.infer<typeof BirthdayConfigSchema>;

export const BirthdayRunStatusSchema = z.enum(['pending', 'posted', 'empty', 'error']);

/**
 * `attempts`, `names_count` and `skipped_count` must be sent, while a missing `posts_count` counts
 * as 0 and a missing `vk_post_id` as null.
 */
export const BirthdayRunReadSchema = lazyObject(() => ({
  covered_start: z.string(),
  covered_end: z.string(),
  status: orNewer(BirthdayRunStatusSchema),
  attempts: z.int(),
  names_count: z.int(),
  skipped_count: z.int(),
  posts_count: z.int().default(0),
  vk_post_id: z.int().nullable().default(null),
  error: textOrNull(),
  created_at: z.string(),
  updated_at: z.string(),
}));
export type BirthdayRun = z.infer<typeof BirthdayRunReadSchema>;

export const BirthdayConfigReadSchema = lazyObject(() => ({
  config: BirthdayConfigSchema,
  runs: z.array(BirthdayRunReadSchema).default([]),
  first_post_on: textOrNull(),
}));
export type BirthdayConfigRead = z.infer<typeof BirthdayConfigReadSchema>;
