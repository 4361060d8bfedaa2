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

export type SettingsForm = ReturnType<typeof formFromServer>;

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

/** The settings as a form edits them. Equal records give forms with equal JSON, so forms are compared by it. */
export function formFromServer(stored: Settings | null | undefined) {
  const record = stored ?? defaultRecord;
  return {
    vkToken: record.vk_token,
    groups: record.groups.map(groupDraftFromServer),
    sourceTemplate: record.source_template,
    vkSourceTemplate: record.vk_source_template,
    garageAutoDeleteHours: record.garage_auto_delete_hours,
    trashEnabled: record.trash_enabled,
    trashAutoCleanHours: record.trash_auto_clean_hours,
    notifyNewSuggested: record.notify_new_suggested,
    notifyErrors: record.notify_errors,
    notifyPosted: record.notify_posted,
    notifyMessages: record.notify_messages,
    notifyCommentGuard: record.notify_comment_guard,
    notifyBotLeads: record.notify_bot_leads,
    ordApiToken: record.ord_api_token,
    ordSelfOrgInn: record.ord_self_org_inn,
    ordSelfOrgName: record.ord_self_org_name,
    vkPhotoLayout: record.vk_photo_layout,
    vkAutoRefreshInterval: record.vk_auto_refresh_interval,
    showLastPostIndicator: record.show_last_post_indicator,
    commentsGroupId: record.comments_group_id,
    commentsDays: record.comments_days,
    aiProvider: record.ai_provider,
    aiModel: record.ai_model,
    aiApiKeyGroq: record.ai_api_key_groq,
    aiApiKeyProxyapi: record.ai_api_key_proxyapi,
    aiApiKeyOpenrouter: record.ai_api_key_openrouter,
    aiCustomButtons: sortKeys(record.ai_custom_buttons),
    aiHiddenPresets: record.ai_hidden_presets,
    textReplacements: sortKeys(record.text_replacements),
    editorButtonsAppearance: {
      showLabel: record.editor_buttons_show_label,
      showIcon: record.editor_buttons_show_icon,
    },
    defaultIncludeSource: record.default_include_source,
    defaultPostImmediately: record.default_post_immediately,
    defaultDelayHours: record.default_delay_hours,
    defaultDelayMinutes: record.default_delay_minutes,
    utmEnabled: record.utm_enabled,
    utmSource: record.utm_source,
    utmMedium: record.utm_medium,
    utmCampaign: record.utm_campaign,
    shortenLinks: record.shorten_links,
  };
}

/** The whole body of a save; fields that the form doesn't have come from `stored`. */
export function buildSettingsPayload(form: SettingsForm, stored: Settings | null | undefined) {
  const record = stored ?? defaultRecord;
  return {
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
    source_template: form.sourceTemplate,
    vk_source_template: form.vkSourceTemplate,
    garage_auto_delete_hours: form.garageAutoDeleteHours,
    trash_enabled: form.trashEnabled,
    trash_auto_clean_hours: form.trashAutoCleanHours,
    notify_new_suggested: form.notifyNewSuggested,
    notify_errors: form.notifyErrors,
    notify_posted: form.notifyPosted,
    notify_messages: form.notifyMessages,
    notify_comment_guard: form.notifyCommentGuard,
    notify_bot_leads: form.notifyBotLeads,
    vk_photo_layout: form.vkPhotoLayout,
    vk_auto_refresh_interval: form.vkAutoRefreshInterval,
    show_last_post_indicator: form.showLastPostIndicator,
    comments_group_id: form.commentsGroupId,
    comments_days: form.commentsDays,
    ai_provider: form.aiProvider,
    ai_model: form.aiModel,
    ai_api_key_groq: form.aiApiKeyGroq,
    ai_api_key_proxyapi: form.aiApiKeyProxyapi,
    ai_api_key_openrouter: form.aiApiKeyOpenrouter,
    ai_custom_buttons: form.aiCustomButtons,
    ai_hidden_presets: form.aiHiddenPresets,
    text_replacements: form.textReplacements,
    editor_buttons_show_label: form.editorButtonsAppearance.showLabel,
    editor_buttons_show_icon: form.editorButtonsAppearance.showIcon,
    default_include_source: form.defaultIncludeSource,
    default_post_immediately: form.defaultPostImmediately,
    default_delay_hours: form.defaultDelayHours,
    default_delay_minutes: form.defaultDelayMinutes,
    utm_enabled: form.utmEnabled,
    utm_source: form.utmSource,
    utm_medium: form.utmMedium,
    utm_campaign: form.utmCampaign,
    shorten_links: form.shortenLinks,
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
    ord_api_token: form.ordApiToken,
    ord_self_org_inn: form.ordSelfOrgInn,
    ord_self_org_name: form.ordSelfOrgName,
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
