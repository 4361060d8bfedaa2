import {
  listReader,
  objects,
  recordReader,
  textOrNull,
  texts,
  toNumber,
} from '@/records/recordReader';
import { BirthdayConfigSchema } from './birthday';
import { communityName } from './communityName';
import { CommentGuardConfigSchema } from './guard';
import type { GroupEntry, Settings, VkAuth } from './settings';

// The default is a function, so that zod builds these schemas only when the service sends no such object.
const objectOrDefault =
  <T extends object>(getDefault: () => T) =>
  (value: unknown): T =>
    value !== null && typeof value === 'object' ? (value as T) : getDefault();

const readGroupFields = recordReader<GroupEntry>(({ group_id }) => group_id, {
  group_id: String,
  display_name: '',
  community_token: '',
  watermark_enabled: false,
  watermark_text: null,
  watermark_bg_color: '#000000',
  watermark_text_color: '#FFFFFF',
  watermark_dedup: true,
  bot_enabled: false,
  bot: null,
  hashtags: '',
  story_link_supported: null,
  community_token_skipped: false,
  comment_guard: objectOrDefault(() => CommentGuardConfigSchema.parse({})),
  birthday: objectOrDefault(() => BirthdayConfigSchema.parse({})),
});

/** Reads one community. One without a name gets its id as the name, because screens show it as it is. */
export function readGroup(value: unknown): GroupEntry | undefined {
  const group = readGroupFields(value);
  return (
    group && (group.display_name.trim() ? group : { ...group, display_name: communityName(group) })
  );
}

const readVkAuth = recordReader<VkAuth>(() => true, {
  kind: 'none',
  name: '',
  photo_url: '',
  scopes: texts,
  community_stats: false,
  expires_at: (value) => (typeof value === 'string' ? value : undefined),
  groups_without_rights: texts,
});

/** Communities of which none can be read would look like an account without any. */
const isGroupList = (groups: unknown) =>
  Array.isArray(groups) && (groups.length === 0 || groups.some(readGroupFields));

/**
 * Reads the account's settings. Data without the field of the key isn't a settings record: a save would write an empty
 * one over it. An account can be without a key and without communities.
 */
export const readSettingsRecord = recordReader<Settings>(
  ({ vk_token, groups }) =>
    (vk_token === null || typeof vk_token === 'string') && (!groups || isGroupList(groups)),
  {
    id: '',
    created_at: '',
    updated_at: '',
    is_deleted: false,
    warnings: texts,
    ord_enabled: false,
    secretary_bot_enabled: false,
    secretary_bot_journal_enabled: false,
    timezone: null,
    vk_token: '',
    vk_token_invalid_at: null,
    vk_token_invalid_reason: null,
    vk_warming_up: false,
    vk_warming_until: null,
    vk_auth: readVkAuth,
    groups: listReader(readGroup),
    active_group_id: textOrNull,
    backend_host: 'localhost',
    backend_port: 8000,
    include_trash: false,
    include_source: false,
    source_template: 'Источник: {url}',
    vk_source_template: 'Источник: [{url}|{group}]',
    garage_auto_delete_hours: null,
    garage_default_view: 'list',
    trash_enabled: true,
    trash_auto_clean_hours: null,
    notify_new_suggested: false,
    notify_errors: true,
    notify_posted: false,
    notify_messages: true,
    notify_comment_guard: true,
    notify_bot_leads: true,
    bot_greeting_text: null,
    bot_ad_terms_text: null,
    bot_ad_price: '',
    vk_photo_layout: 'grid',
    default_include_source: false,
    default_post_immediately: false,
    default_delay_hours: 1,
    default_delay_minutes: 30,
    ai_provider: 'groq',
    ai_model: 'llama-3.1-8b-instant',
    ai_api_key_groq: '',
    ai_api_key_proxyapi: '',
    ai_api_key_openrouter: '',
    ai_custom_buttons: objects(),
    ai_hidden_presets: texts,
    text_replacements: objects(),
    editor_buttons_show_label: true,
    editor_buttons_show_icon: true,
    vk_auto_refresh_interval: 5,
    show_last_post_indicator: true,
    comments_group_id: textOrNull,
    comments_days: 1,
    tg_bot_token: null,
    tg_chat_id: textOrNull,
    tg_enabled: false,
    tg_forward_groups: texts,
    tg_api_id: null,
    tg_api_hash: null,
    tg_download_video: false,
    utm_enabled: false,
    utm_source: 'vk',
    utm_medium: 'social',
    utm_campaign: '',
    shorten_links: false,
    ord_api_token: '',
    ord_self_org_inn: '',
    ord_self_org_name: '',
    ord_self_org_type: 'fl',
    narodmon_api_key: '',
    narodmon_uuid: '',
    narodmon_device_ids: listReader((id) => {
      const number = toNumber(id);
      return typeof number === 'number' ? number : undefined;
    }),
  },
);
