import { z } from 'zod';
import { BaseSchema } from '@/records/base';
import { dateTimeOrNull, orNewer, text, textOrNull } from '@/records/fields';
import { lazyObject } from '@/records/lazyObject';

export const ParserTypeEnum = z.enum(['site', 'vk_search', 'telegram_channel', 'vk_wall']);
export type ParserType = z.infer<typeof ParserTypeEnum>;

/** The outcome of the latest run; "skipped": it found nothing new. */
export const ParserStatusEnum = z.enum(['success', 'failed', 'running', 'idle', 'skipped']);

const cron = () =>
  text(100)
    .refine(
      (value) => value.trim().split(/\s+/).length === 5,
      'cron must have exactly 5 fields: min hour dom mon dow',
    )
    .nullable();

export const ParserCreateSchema = lazyObject(() => ({
  name: text(255),
  parser_type: ParserTypeEnum.default('site'),
  source_url: textOrNull(2048),
  cron: cron().default(null),
  is_active: z.boolean().default(true),
  default_include_source: z.boolean().default(false),
  default_groups: z.array(z.string()).default([]),
  post_immediately: z.boolean().default(false),
  keyword: textOrNull(255),
  search_count: z.int().default(50),
}));
export type ParserCreate = z.input<typeof ParserCreateSchema>;

export const ParserUpdateSchema = lazyObject(() => ({
  name: text(255).optional(),
  parser_type: ParserTypeEnum.optional(),
  source_url: text(2048).nullish(),
  cron: cron().optional(),
  is_active: z.boolean().optional(),
  default_include_source: z.boolean().optional(),
  default_groups: z.array(z.string()).optional(),
  post_immediately: z.boolean().optional(),
  keyword: text(255).nullish(),
  search_count: z.int().optional(),
}));

/** `is_snapshot`: the parser watches one listing as a whole, and makes a post when it has changed. */
export const ParserConfigSchema = lazyObject(() => ({
  ...BaseSchema.shape,
  name: text(255),
  parser_type: text().default('site'),
  source_url: textOrNull(2048),
  cron: textOrNull(100),
  is_active: z.boolean().default(true),
  is_snapshot: z.boolean().default(false),
  is_cycle: z.boolean().default(false),
  default_include_source: z.boolean().default(false),
  default_groups: z.array(z.string()).default([]),
  post_immediately: z.boolean().default(false),
  keyword: textOrNull(255),
  search_count: z.int().default(50),
  last_run: dateTimeOrNull(),
  next_run: dateTimeOrNull(),
  last_status: orNewer(ParserStatusEnum).default('idle'),
}));
export type Parser = z.infer<typeof ParserConfigSchema>;

export const isVkParser = ({ parser_type }: { parser_type?: string }) =>
  parser_type === 'vk_search' || parser_type === 'vk_wall';

/** False for a type of a newer service: such a parser can only be renamed and switched. */
export const isKnownParser = ({ parser_type }: Pick<Parser, 'parser_type'>) =>
  ParserTypeEnum.safeParse(parser_type).success;

export const ParsedItemSchema = lazyObject(() => ({
  title: text(512),
  source_url: text(2048),
  post_id: z.guid(),
}));

export const ParserRunResultSchema = lazyObject(() => ({
  parser: ParserConfigSchema,
  parsed_count: z.int().default(0),
  created_count: z.int().default(0),
  unchanged: z.boolean().default(false),
  errors: z.array(z.string()).default([]),
  items: z.array(ParsedItemSchema).default([]),
}));
export type ParserRunResult = z.infer<typeof ParserRunResultSchema>;

export const ParserStateSchema = lazyObject(() => ({
  ...BaseSchema.shape,
  parser_id: z.guid(),
  last_run: dateTimeOrNull(),
  next_run: dateTimeOrNull(),
  last_status: ParserStatusEnum.default('idle'),
}));
