import type { BotConfigV2 } from '@/records/bot/bot';
import { effectiveBotConfig } from '@/records/bot/botConfig';
import { communityName } from '@/records/settings/communityName';
import type { GroupEntry, Settings } from '@/records/settings/settings';
import { readGroup, readSettingsRecord } from '@/records/settings/settingsReader';
import { findCommunity } from '../community/communityIds';
import { isDeepEqual } from '../isDeepEqual';

/** The fields of a community that a save sends. The service keeps the others, which have requests of their own. */
const GROUP_PAYLOAD_KEYS = [
  'group_id',
  'display_name',
  'community_token',
  'watermark_enabled',
  'watermark_text',
  'watermark_bg_color',
  'watermark_text_color',
  'watermark_dedup',
  'bot_enabled',
  'bot',
  'hashtags',
  'community_token_skipped',
] as const;
export type GroupBody = Pick<GroupEntry, (typeof GROUP_PAYLOAD_KEYS)[number]>;

export const toGroupBody = (group: GroupBody): GroupBody =>
  Object.fromEntries(GROUP_PAYLOAD_KEYS.map((key) => [key, group[key]])) as GroupBody;

/** The settings, or some of their fields, as a save sends them. */
export type SettingsBody = Partial<Omit<Settings, 'groups'>> & { groups?: GroupBody[] };

/** A community as the form holds it. */
export type GroupDraft = Omit<GroupBody, 'bot'> & {
  bot: BotConfigV2 | null;
  /** Edited on pages of their own. Here they only tell that a community which is to be removed has changed. */
  others: Pick<GroupEntry, 'comment_guard' | 'birthday'>;
  /** The stored bot has a version that the app doesn't know, so `bot` is null. */
  botSchemaError?: boolean;
};

/** The fields of the form that are those of the record under another name. */
const FIELDS = {
  vkToken: 'vk_token',
  sourceTemplate: 'source_template',
  vkSourceTemplate: 'vk_source_template',
  garageAutoDeleteHours: 'garage_auto_delete_hours',
  trashEnabled: 'trash_enabled',
  trashAutoCleanHours: 'trash_auto_clean_hours',
  notifyNewSuggested: 'notify_new_suggested',
  notifyErrors: 'notify_errors',
  notifyPosted: 'notify_posted',
  notifyMessages: 'notify_messages',
  notifyCommentGuard: 'notify_comment_guard',
  notifyBotLeads: 'notify_bot_leads',
  ordApiToken: 'ord_api_token',
  ordSelfOrgInn: 'ord_self_org_inn',
  ordSelfOrgName: 'ord_self_org_name',
  vkPhotoLayout: 'vk_photo_layout',
  vkAutoRefreshInterval: 'vk_auto_refresh_interval',
  showLastPostIndicator: 'show_last_post_indicator',
  commentsGroupId: 'comments_group_id',
  commentsDays: 'comments_days',
  aiProvider: 'ai_provider',
  aiModel: 'ai_model',
  aiApiKeyGroq: 'ai_api_key_groq',
  aiApiKeyProxyapi: 'ai_api_key_proxyapi',
  aiApiKeyOpenrouter: 'ai_api_key_openrouter',
  aiCustomButtons: 'ai_custom_buttons',
  aiHiddenPresets: 'ai_hidden_presets',
  textReplacements: 'text_replacements',
  defaultIncludeSource: 'default_include_source',
  defaultPostImmediately: 'default_post_immediately',
  defaultDelayHours: 'default_delay_hours',
  defaultDelayMinutes: 'default_delay_minutes',
  utmEnabled: 'utm_enabled',
  utmSource: 'utm_source',
  utmMedium: 'utm_medium',
  utmCampaign: 'utm_campaign',
  shortenLinks: 'shorten_links',
} satisfies Record<string, keyof Settings>;

type Fields = typeof FIELDS;
type FormFields = { [Name in keyof Fields]: Settings[Fields[Name]] };
type RecordFields = Pick<Settings, Fields[keyof Fields]>;
const fields = Object.entries(FIELDS) as [keyof FormFields, keyof RecordFields][];

/** The settings as a form edits them. */
export type SettingsForm = FormFields & {
  groups: GroupDraft[];
  editorButtonsAppearance: { showLabel: boolean; showIcon: boolean };
};

export function groupDraftFromServer(entry: GroupEntry): GroupDraft {
  const bot = effectiveBotConfig(entry);
  const { comment_guard, birthday } = entry;
  return {
    ...toGroupBody(entry),
    bot: sortKeys(bot),
    others: { comment_guard, birthday },
    ...(entry.bot && !bot && { botSchemaError: true }),
  };
}

export const newGroupDraft = (group_id: string, display_name = ''): GroupDraft => ({
  ...groupDraftFromServer(readGroup({ group_id }) as GroupEntry),
  display_name,
});

/** Used until the settings are loaded. */
const defaultRecord = {
  ...readSettingsRecord({ vk_token: '', groups: [] }),
  ai_provider: 'openrouter',
} as Settings;

/** Equal records give forms with equal JSON, so forms are compared by it. */
export function formFromServer(stored: Settings | null | undefined): SettingsForm {
  const record = stored ?? defaultRecord;
  return {
    ...(Object.fromEntries(
      fields.map(([name, inRecord]) => [name, sortKeys<unknown>(record[inRecord])]),
    ) as FormFields),
    groups: record.groups.map(groupDraftFromServer),
    editorButtonsAppearance: {
      showLabel: record.editor_buttons_show_label,
      showIcon: record.editor_buttons_show_icon,
    },
  };
}

/** The whole body of a save; fields that the form doesn't have come from `stored`. */
export function buildSettingsPayload(form: SettingsForm, stored: Settings | null | undefined) {
  const record = stored ?? defaultRecord;
  return {
    ...(Object.fromEntries(
      fields.map(([name, inRecord]) => [inRecord, form[name]]),
    ) as RecordFields),
    vk_token: form.vkToken.trim(),
    groups: form.groups.map((draft) =>
      toGroupBody({
        ...draft,
        // The service rejects a community without a name.
        display_name: communityName(draft),
        bot: botToSave(draft, record),
      }),
    ),
    include_trash: false,
    editor_buttons_show_label: form.editorButtonsAppearance.showLabel,
    editor_buttons_show_icon: form.editorButtonsAppearance.showIcon,
    tg_bot_token: record.tg_bot_token,
    tg_chat_id: record.tg_chat_id,
    tg_enabled: record.tg_enabled,
    tg_forward_groups: record.tg_forward_groups,
    tg_api_id: record.tg_api_id,
    tg_api_hash: record.tg_api_hash,
    tg_download_video: record.tg_download_video,
    narodmon_api_key: record.narodmon_api_key,
    narodmon_uuid: record.narodmon_uuid,
    narodmon_device_ids: record.narodmon_device_ids,
    ord_self_org_type: record.ord_self_org_type,
  };
}

/** An unchanged bot is sent exactly as it was loaded, also one of a version that the app doesn't know. */
function botToSave(draft: GroupDraft, record: Settings): GroupBody['bot'] {
  const stored = findCommunity(record.groups, draft.group_id);
  if (!stored) return draft.bot;
  if (draft.botSchemaError) return stored.bot;
  return isDeepEqual(draft.bot, effectiveBotConfig(stored)) ? stored.bot : draft.bot;
}

/** Sorts the keys of all objects: the service may return them in another order than they were sent. */
function sortKeys<T>(value: T): T {
  if (Array.isArray(value)) return value.map(sortKeys) as T;
  if (!value || typeof value !== 'object') return value;
  const names = Object.keys(value).sort();
  const keys = [...names, ...Object.getOwnPropertySymbols(value)] as (keyof T)[];
  return Object.fromEntries(keys.map((key) => [key, sortKeys(value[key])])) as T;
}
