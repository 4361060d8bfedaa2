/*
 * Shapes the account's settings for reading and saving, with the connected communities, the custom
 * AI buttons and the text replacements inside them. `SettingsCreateSchema` is derived from
 * `SettingsReadSchema`: it omits some fields and overrides others, so a field added to the read
 * schema can also be saved unless it is listed in `omit`. A community carries its bot, comment
 * guard and birthday greetings as nested configurations. Its id passes through `storedGroupId`
 * during parsing, so parsed settings hold the stored form and not what was typed.
 */
import { z } from 'zod';
import { BaseSchema } from '@/records/base';
import { BotConfigAnySchema } from '@/records/bot/bot';
import { limitedList, orNewer, text, textOrNull } from '@/records/fields';
import { lazyObject } from '@/records/lazyObject';
import { BirthdayConfigSchema } from '@/records/settings/birthday';
import { CommentGuardConfigSchema } from '@/records/settings/guard';

const VK_LINK = /^(?:https?:\/\/)?(?:m\.|www\.)?vk\.(?:com|ru)\/+/i;

/**
 * The id or screen name under which the service stores a community. To compare communities use
 * `normalizeGroupId` in `core/community`.
 */
export function storedGroupId(input: string): string {
  // Trimmed first, because `VK_LINK` is anchored at the start and would miss a link with a space
  // before it.
  const typed = input.trim();
  // In a link the first part of the path names the community: 'm.vk.ru/razude_news/photos' gives
  // 'razude_news'. If that part is empty, as in 'vk.com/?x', the whole input is kept. Other input
  // loses its query or fragment first and its outer slashes second: 'razude_news/?w=wall-1_2'
  // becomes 'razude_news/', then 'razude_news'. The other way round, that slash would survive, as
  // it is not yet at the end.
  const name = VK_LINK.test(typed)
    ? typed.replace(VK_LINK, '').split(/[/?#]/)[0] || typed
    : typed.replace(/[?#].*$/s, '').replace(/^\/+|\/+$/g, '');
  // Decoding comes after the cut, so an encoded '/' or '?' is not taken for a separator. The
  // second trim removes spaces that decoding brings out, and it precedes the removal of '@', which
  // matches only at the very start.
  const bare = decodeName(name).trim().replace(/^@/, '');
  // 'PUBLIC123' and '-123' both give '123', since the prefix is optional, in either case of
  // letters, and only digits follow. 'club12a' and 'event123' do not match and are returned whole.
  return /^(?:club|public|group|-)?(\d+)$/i.exec(bare)?.[1] ?? bare;
}

/**
 * Undoes percent-encoding, so that '%D0%BA%D0%BB%D1%83%D0%B1' is stored as 'клуб'.
 */
function decodeName(name: string): string {
  try {
    return decodeURIComponent(name);
  } catch {
    // `decodeURIComponent` throws on a stray percent sign, as in '100%'; the name then stays as
    // typed. Uncaught, the error would leave the transform in `GroupEntrySchema` and abort the
    // parsing instead of being reported as an issue.
    return name;
  }
}

/** How the personal VK page is connected. */
export const VkAuthSchema = lazyObject(() => ({
  kind: orNewer(z.enum(['vkid', 'legacy', 'none'])).default('none'),
  name: text().default(''),
  photo_url: text().default(''),
  scopes: z.array(z.string()).default([]),
  community_stats: z.boolean().default(false),
  expires_at: z.string().nullable().optional(),
  groups_without_rights: z.array(z.string()).default([]),
}));
/**
 * `expires_at` can be a string, null or undefined, so code that uses it has to handle both empty
 * forms.
 */
export type VkAuth = z.infer<typeof VkAuthSchema>;

/**
 * These limits hold for each button, read or saved. The limit of three buttons is set only in
 * `SettingsCreateSchema`, so a longer list can still be read.
 */
export const AICustomButtonSchema = lazyObject(() => ({
  label: z.string().min(1, 'Label is required').max(12),
  prompt: z.string().min(1, 'Prompt is required').max(2000),
  enabled: z.boolean().default(true),
}));
export type AICustomButton = z.infer<typeof AICustomButtonSchema>;

/**
 * `find` may not be empty, since an empty search text would match at every position. `replace` has
 * a default, so a pair with `find` alone is valid.
 */
export const TextReplacementSchema = lazyObject(() => ({
  find: z.string().min(1).max(100),
  replace: text(100).default(''),
}));
export type TextReplacement = z.infer<typeof TextReplacementSchema>;

/** A connected VK community. */
export const GroupEntrySchema = lazyObject(() => ({
  group_id: z.string().min(1, 'Group ID is required').max(255).transform(storedGroupId),
  display_name: z.string().min(1, 'Display name is required').max(255),
  community_token: text(1024).default(''),
  watermark_enabled: z.boolean().default(false),
  watermark_text: textOrNull(100),
  watermark_bg_color: text(7).default('#000000'),
  watermark_text_color: text(7).default('#FFFFFF'),
  watermark_dedup: z.boolean().default(true),
  bot_enabled: z.boolean().default(false),
  bot: BotConfigAnySchema.nullable().default(null),
  hashtags: text(300).default(''),
  story_link_supported: z.boolean().nullable().default(null),
  community_token_skipped: z.boolean().default(false),
  comment_guard: CommentGuardConfigSchema.prefault({}),
  birthday: BirthdayConfigSchema.prefault({}),
}));
/**
 * The type after parsing: fields with a default are always present, even if the input left them
 * out.
 */
export type GroupEntry = z.infer<typeof GroupEntrySchema>;

/** The account's settings as the service returns them; it carries keys and tokens. */
export const SettingsReadSchema = lazyObject(() => ({
  ...BaseSchema.shape,
  warnings: z.array(z.string()).default([]),
  ord_enabled: z.boolean().default(false),
  secretary_bot_enabled: z.boolean().default(false),
  secretary_bot_journal_enabled: z.boolean().default(false),
  timezone: textOrNull(64),
  vk_token: text(1024),
  vk_token_invalid_at: textOrNull(),
  vk_token_invalid_reason: textOrNull(32),
  vk_warming_up: z.boolean().default(false),
  vk_warming_until: textOrNull(),
  vk_auth: VkAuthSchema.nullable().optional(),
  groups: z.array(GroupEntrySchema).default([]),
  active_group_id: textOrNull(255),
  backend_host: text(255).default('localhost'),
  backend_port: z.int().min(1).max(65535).default(8000),
  include_trash: z.boolean().default(false),
  include_source: z.boolean().default(false),
  source_template: text(512).default('Источник: {url}'),
  vk_source_template: text(512).default('Источник: [{url}|{group}]'),
  garage_auto_delete_hours: z.int().nullable().default(null),
  garage_default_view: z.enum(['list', 'calendar']).default('list'),
  trash_enabled: z.boolean().default(true),
  trash_auto_clean_hours: z.int().nullable().default(null),
  notify_new_suggested: z.boolean().default(false),
  notify_errors: z.boolean().default(true),
  notify_posted: z.boolean().default(false),
  notify_messages: z.boolean().default(true),
  notify_comment_guard: z.boolean().default(true),
  notify_bot_leads: z.boolean().default(true),
  bot_greeting_text: textOrNull(2048),
  bot_ad_terms_text: textOrNull(4096),
  bot_ad_price: text(255).default(''),
  vk_photo_layout: text().default('grid'),
  default_include_source: z.boolean().default(false),
  default_post_immediately: z.boolean().default(false),
  default_delay_hours: z.int().min(0).max(99).default(1),
  default_delay_minutes: z.int().min(0).max(99).default(30),
  ai_provider: text(50).default('groq'),
  ai_model: text().default('llama-3.1-8b-instant'),
  ai_api_key_groq: text().default(''),
  ai_api_key_proxyapi: text().default(''),
  ai_api_key_openrouter: text().default(''),
  ai_custom_buttons: z.array(AICustomButtonSchema).default([]),
  ai_hidden_presets: z.array(z.string()).default([]),
  text_replacements: z.array(TextReplacementSchema).default([]),
  editor_buttons_show_label: z.boolean().default(true),
  editor_buttons_show_icon: z.boolean().default(true),
  vk_auto_refresh_interval: z.int().min(0).max(60).default(5),
  show_last_post_indicator: z.boolean().default(true),
  comments_group_id: textOrNull(255),
  comments_days: z.int().min(1).max(7).default(1),
  tg_bot_token: textOrNull(255),
  tg_chat_id: textOrNull(255),
  tg_enabled: z.boolean().default(false),
  tg_forward_groups: z.array(z.string()).default([]),
  tg_api_id: z.int().nullable().default(null),
  tg_api_hash: textOrNull(255),
  tg_download_video: z.boolean().default(false),
  utm_enabled: z.boolean().default(false),
  utm_source: text(100).default('vk'),
  utm_medium: text(100).default('social'),
  utm_campaign: text(255).default(''),
  shorten_links: z.boolean().default(false),
  ord_api_token: text(1024).default(''),
  ord_self_org_inn: text(20).default(''),
  ord_self_org_name: text(255).default(''),
  ord_self_org_type: text(10).default('fl'),
  narodmon_api_key: text(255).default(''),
  narodmon_uuid: text(32).default(''),
  narodmon_device_ids: z.array(z.int()).default([]),
}));
/**
 * Also the type after parsing, so a field with a default needs no check for undefined. `vk_auth`
 * has none and may be null or missing.
 */
export type Settings = z.infer<typeof SettingsReadSchema>;

/** The settings as a client saves them, without the fields that only the service sets. */
export const SettingsCreateSchema = lazyObject(() => ({
  ...SettingsReadSchema.omit({
    id: true,
    created_at: true,
    updated_at: true,
    is_deleted: true,
    warnings: true,
    ord_enabled: true,
    secretary_bot_enabled: true,
    secretary_bot_journal_enabled: true,
    vk_token_invalid_at: true,
    vk_token_invalid_reason: true,
    vk_warming_up: true,
    vk_warming_until: true,
    vk_auth: true,
    active_group_id: true,
  }).shape,
  timezone: text(64).nullable().optional(),
  vk_token: text(1024).default(''),
  backend_host: z.string().min(1).max(255).default('localhost'),
  ai_custom_buttons: limitedList(AICustomButtonSchema, 3).default([]),
  // A client that leaves these four out keeps their stored values.
  ai_hidden_presets: limitedList(z.string(), 16).optional(),
  text_replacements: limitedList(TextReplacementSchema, 50).optional(),
  editor_buttons_show_label: z.boolean().optional(),
  editor_buttons_show_icon: z.boolean().optional(),
  ord_self_org_name: text(500).default(''),
}));
