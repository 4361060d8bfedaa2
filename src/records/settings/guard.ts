/*
 * Schemas for guarding a community's comments: the rules, VK's own filters, bans, and the events
 * that record what was done with a comment. The link, word and flood rules share
 * `RuleActionSchema`, and `CommentGuardConfigSchema` puts them together. The configuration has a
 * default for each field, so `{}` parses to a complete one, whereas requests and events must bring
 * their ids.
 */
import { z } from 'zod';
import { limitedList, orNewer, text, textOrNull } from '@/records/fields';
import { lazyObject } from '@/records/lazyObject';

export const BAN_TERMS = ['hour', 'day', 'days3', 'week', 'month', 'year', 'forever'] as const;
export const BanTermSchema = z.enum(BAN_TERMS);
export type BanTerm = z.infer<typeof BanTermSchema>;

/** What happens to a comment that breaks a rule, and to its author; `reply` may hold "{имя}" and "{слово}". */
export const RuleActionSchema = lazyObject(() => ({
  reply: text(300).default(''),
  ban: BanTermSchema.nullable().default(null),
  ban_on_repeat: z.boolean().default(false),
}));
export type RuleAction = z.infer<typeof RuleActionSchema>;

/**
 * A null `action` differs from an action whose fields are all at their defaults: it says that the
 * word brings none of its own. `readStopWord` keeps the same distinction.
 */
export const StopWordRuleSchema = lazyObject(() => ({
  pattern: z.string().min(1).max(64),
  action: RuleActionSchema.nullable().default(null),
}));
export type StopWordRule = z.infer<typeof StopWordRuleSchema>;

/**
 * The actions use `prefault({})` and not `default({})`: Zod parses a prefault, so the inner
 * defaults fill in `reply`, `ban` and `ban_on_repeat`, while a default would be returned as the
 * bare `{}`. Unknown keys are dropped and the rest come out in the order given here, so equal
 * configurations can be compared as JSON.
 */
export const CommentGuardConfigSchema = lazyObject(() => ({
  enabled: z.boolean().default(false),
  observe: z.boolean().default(false),
  links_external: z.boolean().default(true),
  links_vk: z.boolean().default(false),
  allowed_domains: limitedList(z.string(), 50).default([]),
  links_action: RuleActionSchema.prefault({}),
  stop_words: limitedList(StopWordRuleSchema, 200).default([]),
  stop_words_action: RuleActionSchema.prefault({}),
  flood: z.boolean().default(false),
  flood_action: RuleActionSchema.prefault({}),
}));
export type CommentGuardConfig = z.infer<typeof CommentGuardConfigSchema>;

export const GuardConfigReadSchema = lazyObject(() => ({
  config: CommentGuardConfigSchema,
  community_token_present: z.boolean().default(false),
}));
export type GuardConfigRead = z.infer<typeof GuardConfigReadSchema>;

/** VK's own comment filters of a community. */
export const VkFiltersSchema = lazyObject(() => ({
  obscene_filter: z.boolean().default(false),
  obscene_stopwords: z.boolean().default(false),
  obscene_words: z.array(z.string()).default([]),
  toxic_filter: z.boolean().default(false),
  disable_replies_from_groups: z.boolean().default(false),
}));

/**
 * The same fields as in `VkFiltersSchema`, but without defaults: what the caller leaves out stays
 * missing. With defaults, a patch of `{ toxic_filter: true }` would also carry false for the other
 * switches and an empty list of words.
 */
export const VkFiltersPatchSchema = lazyObject(() => ({
  obscene_filter: z.boolean().optional(),
  obscene_stopwords: z.boolean().optional(),
  obscene_words: z.array(z.string()).optional(),
  toxic_filter: z.boolean().optional(),
  disable_replies_from_groups: z.boolean().optional(),
}));

/** `end_date` and `date` are Unix seconds; an `end_date` of null or 0 means for ever. */
export const BannedItemSchema = lazyObject(() => ({
  owner_id: z.int(),
  name: z.string(),
  photo: textOrNull(),
  type: orNewer(z.enum(['user', 'group'])),
  end_date: z.int().nullable().default(null),
  reason: z.int().default(0),
  comment: z.string().default(''),
  date: z.int().default(0),
}));
export type BannedItem = z.infer<typeof BannedItemSchema>;

/**
 * A term is required and cannot be null; a ban without end is the term 'forever' here, whereas
 * `BannedItemSchema` expresses it by an `end_date` of null or 0.
 */
export const BanRequestSchema = lazyObject(() => ({
  owner_id: z.int(),
  term: BanTermSchema,
  event_id: z.string().optional(),
}));

/**
 * These two limits belong to `DeleteAndBanRequestSchema`; `GuardEventSchema` names no limit for
 * its own `from_name` and `text`.
 */
export const GUARD_NAME_MAX = 128;
export const GUARD_TEXT_MAX = 500;

export const DeleteAndBanRequestSchema = lazyObject(() => ({
  comment_id: z.int(),
  post_id: z.int(),
  from_id: z.int(),
  term: BanTermSchema,
  from_name: textOrNull(GUARD_NAME_MAX),
  text: textOrNull(GUARD_TEXT_MAX),
}));

export const GuardRuleSchema = z.enum([
  'stop_word',
  'link_external',
  'link_vk',
  'flood',
  'manual',
  '',
]);
export type GuardRule = z.infer<typeof GuardRuleSchema>;

export const GuardActionSchema = z.enum([
  'pending',
  'deleted',
  'deleted_banned',
  'observed',
  'restored',
  'failed',
  'skipped',
]);

/**
 * `error` and `reply_error` are separate fields, so an event can hold a failed reply beside an
 * action that succeeded. `group_id` is a string, as in `GroupEntrySchema`, while the ids of
 * comment, object and author are integers.
 */
export const GuardEventSchema = lazyObject(() => ({
  id: z.string(),
  group_id: z.string(),
  source: orNewer(z.enum(['wall', 'board'])),
  comment_id: z.int(),
  object_id: z.int(),
  from_id: z.int(),
  from_name: textOrNull(),
  text: z.string().default(''),
  rule: orNewer(GuardRuleSchema),
  matched: textOrNull(),
  action: orNewer(GuardActionSchema),
  error: textOrNull(),
  ban_term: textOrNull(),
  reply_comment_id: z.int().nullable().default(null),
  reply_error: textOrNull(),
  created_at: z.string(),
}));
export type GuardEvent = z.infer<typeof GuardEventSchema>;

export const GuardStatsSchema = lazyObject(() => ({
  deleted: z.int().default(0),
  banned: z.int().default(0),
  observed: z.int().default(0),
}));
export type GuardStats = z.infer<typeof GuardStatsSchema>;

/**
 * An empty object is a valid page: no items, no failures, and `stats_7d` with its three counts at
 * 0, because the prefault is parsed by `GuardStatsSchema`.
 */
export const GuardEventsPageSchema = lazyObject(() => ({
  items: z.array(GuardEventSchema).default([]),
  failed_24h: z.int().default(0),
  stats_7d: GuardStatsSchema.prefault({}),
}));
export type GuardEventsPage = z.infer<typeof GuardEventsPageSchema>;
