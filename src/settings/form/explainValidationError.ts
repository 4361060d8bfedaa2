import { isAxiosError } from 'axios';
import { quoteName } from '@/core/community/communityNames';
import { isForUsers } from '@/core/errors/errorTexts';
import type { SettingsBody } from '@/core/settings/settingsForm';
import { getFieldLabel, getGroupFieldLabel } from './fieldLabels';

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
  if (field !== 'groups') return getFieldLabel(String(field));
  const group = body?.groups?.[Number(index)];
  const name = getGroupFieldLabel(String(groupField));
  return group && `${group.display_name}${name ? ` → ${name}` : ''}`;
}
