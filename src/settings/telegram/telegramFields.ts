/*
 * Translates between the stored settings and the texts that the page's inputs hold, in both
 * directions, and merges edits made on several devices.
 */
import type { SettingsBody } from '@/core/settings/settingsForm';
import type { Settings } from '@/records/settings/settings';
import { type Merge, mergeChosen } from '@/ui/form/mergeChanges';

/** The settings as the page edits them; an empty text stands for null. */
export type TelegramFields = {
  isForwarding: boolean;
  botToken: string;
  chatId: string;
  groups: readonly string[];
  apiId: string;
  apiHash: string;
};

/**
 * Missing settings give a complete set of fields too, so the inputs never get undefined. A numeric
 * API ID such as 12345 becomes the text "12345", and null becomes an empty one.
 */
export const toTelegramFields = (record: Settings | undefined): TelegramFields => ({
  isForwarding: record?.tg_enabled ?? false,
  botToken: record?.tg_bot_token ?? '',
  chatId: record?.tg_chat_id ?? '',
  groups: record?.tg_forward_groups ?? [],
  apiId: String(record?.tg_api_id ?? ''),
  apiHash: record?.tg_api_hash ?? '',
});

/** Without `groups` the posts of all communities are forwarded. */
export const mergeTelegram: Merge<TelegramFields> = (mine, bases, theirs) =>
  mergeChosen(mine, bases, theirs, 'groups');

/**
 * `parseInt` gives NaN for an empty text, and `||` turns that into null, as it does 0. A chat ID
 * of spaces becomes null as well, since it is trimmed first. The groups are copied because the
 * fields hold them as readonly.
 */
export const toTelegramBody = (fields: TelegramFields): SettingsBody => ({
  tg_enabled: fields.isForwarding,
  tg_bot_token: fields.botToken || null,
  tg_chat_id: fields.chatId.trim() || null,
  tg_forward_groups: [...fields.groups],
  tg_api_id: Number.parseInt(fields.apiId, 10) || null,
  tg_api_hash: fields.apiHash || null,
});
