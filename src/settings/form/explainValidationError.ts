import { isAxiosError } from 'axios';
import { quoteName } from '@/core/community/communityNames';
import { isForUsers } from '@/core/errors/errorTexts';
import type { SettingsBody } from '@/core/settings/settingsForm';

/** Where users find the fields that hold typed text, by the names of the request's fields. */
const fieldLabels: Record<string, string> = {
  display_name: 'Название',
  community_token: 'Ключ сообщества',
  hashtags: 'Хештеги',
  watermark_text: 'Текст водяного знака',
  bot: 'Бот-секретарь',
  vk_token: 'Вход ВКонтакте',
  source_template: 'Публикация → Подпись для внешних сайтов',
  vk_source_template: 'Публикация → Подпись для сообществ ВКонтакте',
  utm_source: 'Публикация → utm_source',
  utm_medium: 'Публикация → utm_medium',
  utm_campaign: 'Публикация → utm_campaign',
  ai_provider: 'ИИ → Провайдер',
  ai_model: 'ИИ → Модель',
  ai_api_key_groq: 'ИИ → Ключ',
  ai_api_key_proxyapi: 'ИИ → Ключ',
  ai_api_key_openrouter: 'ИИ → Ключ',
  ai_custom_buttons: 'Инструменты → Кнопки под текстовым вводом',
  text_replacements: 'Инструменты → Замена',
  ord_api_token: 'Маркировка рекламы → Токен',
  ord_self_org_inn: 'Маркировка рекламы → ИНН',
  ord_self_org_name: 'Маркировка рекламы → Наименование',
};

/**
 * Adds the field's name to a validation error (422). All pages are saved in one request, so the field may
 * be on a page that isn't open.
 */
export function explainValidationError(error: unknown, body: SettingsBody | undefined): unknown {
  const detail = isAxiosError(error) ? error.response?.data?.detail : undefined;
  const { loc, msg } = (Array.isArray(detail) && detail[0]) || {};
  const fieldName = Array.isArray(loc) && nameField(loc.slice(1), body);
  return fieldName
    ? new Error(
        `Не сохранено из-за поля ${quoteName(fieldName)}${isForUsers(msg) ? `: ${msg}` : ''}`,
        { cause: error },
      )
    : error;
}

function nameField([field, index, groupField]: unknown[], body: SettingsBody | undefined) {
  if (field !== 'groups') return fieldLabels[String(field)];
  const group = body?.groups?.[Number(index)];
  const name = fieldLabels[String(groupField)];
  return group && `${group.display_name}${name ? ` → ${name}` : ''}`;
}
