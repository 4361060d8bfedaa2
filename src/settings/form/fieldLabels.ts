/*
 * Gives the fields of the settings the names under which users find them. Two tables map the
 * record's names to labels, and they serve two purposes: the lookups translate a single name, such
 * as one from a validation error, and `nameSettings` lists the labels of all that differs between
 * two forms. It compares the payloads built from the forms, because the tables are keyed by the
 * record's names and not by the form's.
 */
import { findCommunity } from '@/core/community/communityIds';
import { quoteName } from '@/core/community/communityNames';
import {
  buildSettingsPayload,
  type GroupBody,
  type SettingsForm,
} from '@/core/settings/settingsForm';
import { nameFields } from '@/ui/form/nameFields';
import { TOKEN_MASK } from '../SecretField';

/**
 * Taken from the builder itself, so a field added to the payload doesn't compile until it has a
 * label or is excluded below.
 */
type Payload = ReturnType<typeof buildSettingsPayload>;

/** Without those that the settings form doesn't edit. */
type Field = Exclude<
  keyof Payload,
  'groups' | 'include_trash' | 'ord_self_org_type' | `tg_${string}` | `narodmon_${string}`
>;

/** Where users find the fields of the settings, by their names in the record. */
const fieldLabels: Record<Field, string> = {
  vk_token: 'Вход ВКонтакте',
  source_template: 'Публикация → Подпись для внешних сайтов',
  vk_source_template: 'Публикация → Подпись для сообществ ВКонтакте',
  default_include_source: 'Публикация → Добавлять подпись источника',
  default_post_immediately: 'Публикация → Публиковать сразу',
  default_delay_hours: 'Публикация → Задержка',
  default_delay_minutes: 'Публикация → Задержка',
  utm_enabled: 'Публикация → UTM-метки',
  utm_source: 'Публикация → utm_source',
  utm_medium: 'Публикация → utm_medium',
  utm_campaign: 'Публикация → utm_campaign',
  shorten_links: 'Публикация → Сокращать ссылки',
  vk_photo_layout: 'Публикация → Несколько фото в посте',
  vk_auto_refresh_interval: 'Гараж → Автообновление',
  garage_auto_delete_hours: 'Гараж → Авто-удаление',
  trash_enabled: 'Гараж → Корзина',
  trash_auto_clean_hours: 'Гараж → Самоочищение',
  comments_group_id: 'Экран «Комментарии» → Сообщество',
  comments_days: 'Экран «Комментарии» → Период',
  ai_provider: 'ИИ → Провайдер',
  ai_model: 'ИИ → Модель',
  ai_api_key_groq: 'ИИ → Ключ',
  ai_api_key_proxyapi: 'ИИ → Ключ',
  ai_api_key_openrouter: 'ИИ → Ключ',
  ai_custom_buttons: 'Инструменты → Кнопки под текстовым вводом',
  ai_hidden_presets: 'Инструменты → Кнопки под текстовым вводом',
  editor_buttons_show_label: 'Инструменты → Кнопки под текстовым вводом',
  editor_buttons_show_icon: 'Инструменты → Кнопки под текстовым вводом',
  text_replacements: 'Инструменты → Замена',
  ord_api_token: 'Маркировка рекламы → Токен',
  ord_self_org_inn: 'Маркировка рекламы → ИНН',
  ord_self_org_name: 'Маркировка рекламы → Наименование',
  notify_new_suggested: 'Уведомления → Новые предложенные',
  notify_posted: 'Уведомления → Размещённые',
  notify_errors: 'Уведомления → Ошибки',
  notify_messages: 'Уведомления → Сообщения сообщества',
  notify_comment_guard: 'Уведомления → Модератор',
  notify_bot_leads: 'Уведомления → Заявки от бота',
  show_last_post_indicator: 'Уведомления → Время последнего поста',
};

/**
 * Complete by its type, like the table above. Two keys may share a label, as `bot_enabled` and
 * `bot` do; `nameSettings` removes the repetition.
 */
const groupFieldLabels: Record<
  Exclude<keyof GroupBody, 'group_id' | 'community_token_skipped'>,
  string
> = {
  display_name: 'Название',
  community_token: 'Ключ сообщества',
  hashtags: 'Хештеги',
  watermark_enabled: 'Водяной знак',
  watermark_text: 'Текст водяного знака',
  watermark_bg_color: 'Фон водяного знака',
  watermark_text_color: 'Цвет водяного знака',
  watermark_dedup: 'Детекция дублей',
  bot_enabled: 'Бот-секретарь',
  bot: 'Бот-секретарь',
};

/**
 * Accepts any string, since the name may come from an error of the service. `Object.hasOwn` keeps
 * inherited members out: 'toString' gives undefined and not a function.
 */
const toLookup = (labels: Record<string, string>) => (name: string) =>
  Object.hasOwn(labels, name) ? labels[name] : undefined;
export const getFieldLabel = toLookup(fieldLabels);
export const getGroupFieldLabel = toLookup(groupFieldLabels);

/** The service sends a mask in place of these, so nobody can tell whether it stands for another one. */
const maskKeys = (form: SettingsForm): SettingsForm => ({
  ...form,
  aiApiKeyGroq: TOKEN_MASK,
  aiApiKeyProxyapi: TOKEN_MASK,
  aiApiKeyOpenrouter: TOKEN_MASK,
});

/** As `nameSettings`, but without keys that can't be compared. */
export const nameReadableSettings = (one: SettingsForm, other: SettingsForm) =>
  nameSettings(maskKeys(one), maskKeys(other));

/** Names the fields in which two versions of the settings differ. */
export function nameSettings(one: SettingsForm, other: SettingsForm): string[] {
  // Both payloads are built with null for the stored record, so a difference can come only from
  // the forms themselves.
  const [a, b] = [one, other].map((form) => buildSettingsPayload(form, null)) as [Payload, Payload];
  const isOnlyIn = (groups: GroupBody[]) => (group: GroupBody) =>
    !findCommunity(groups, group.group_id);
  // A community found in only one version is named as a whole, without its fields. If `one` has
  // Тверь and Кухня, and `other` has only Тверь with different hashtags, the result is the quoted
  // Кухня, then the quoted Тверь with «→ Хештеги».
  const groups = [
    ...[...a.groups.filter(isOnlyIn(b.groups)), ...b.groups.filter(isOnlyIn(a.groups))].map(
      ({ display_name }) => quoteName(display_name),
    ),
    ...a.groups.flatMap((group) => {
      const same = findCommunity(b.groups, group.group_id);
      // Without a counterpart there is nothing to compare, and the community has already been
      // named above.
      const names = same ? nameFields(groupFieldLabels)(group, same) : [];
      return names.map((name) => `${quoteName(group.display_name)} → ${name}`);
    }),
  ];
  // Several fields can share a label: a delay changed from 1 hour 30 minutes to 2 hours 0 minutes
  // differs in both `default_delay_hours` and `default_delay_minutes`, but «Публикация → Задержка»
  // is listed once. A Set keeps the order of insertion, so the communities come after the general
  // fields.
  return [...new Set([...nameFields(fieldLabels)(a, b), ...groups])];
}
