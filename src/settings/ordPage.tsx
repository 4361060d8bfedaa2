/*
 * Describes the settings page for ad marking: three text fields, a summary for the hub and the
 * condition under which the page is offered. The rows are plain data that `SettingsTable` draws.
 */
import Megaphone from 'lucide-react-native/icons/megaphone';
import type { SettingsPage, SettingsPageProps } from './SettingsPage';
import { SettingsSubScreen } from './SettingsSubScreen';
import { type SettingsRow, SettingsTable } from './SettingsTable';

/**
 * All three are text, the INN too: `inputMode` only picks the keyboard, so leading zeros are kept
 * as typed.
 */
const rows: readonly SettingsRow[] = [
  {
    kind: 'text',
    field: 'ordApiToken',
    label: 'Токен API ОРД Яндекса',
    placeholder: 'Вставьте токен из кабинета ОРД Яндекса',
    hint: 'Кабинет ОРД → Настройки → Пользователи и роли → токен для API. Нужен для авто-маркировки рекламы (erid).',
    max: 1024,
    secureTextEntry: true,
    paste: true,
  },
  {
    kind: 'text',
    field: 'ordSelfOrgInn',
    label: 'ИНН рекламораспространителя (ваш)',
    placeholder: 'Например, 500100732259',
    max: 20,
    inputMode: 'numeric',
  },
  {
    kind: 'text',
    field: 'ordSelfOrgName',
    label: 'Наименование / ФИО распространителя (ваше)',
    placeholder: 'Например, Иванов Иван Иванович',
    hint: 'Ваши реквизиты как рекламораспространителя — нужны для регистрации саморекламы в ОРД.',
    max: 255,
    autoCapitalize: 'words',
  },
];

export const ordPage: SettingsPage = {
  route: 'ord',
  title: 'Маркировка рекламы (ОРД)',
  icon: Megaphone,
  // Says only whether the two values are filled in, so the token itself does not show up on the
  // hub.
  summary: ({ form }) =>
    `ИНН ${form.ordSelfOrgInn ? 'указан' : 'не указан'} · токен ${form.ordApiToken ? 'есть' : 'нет'}`,
  // Undefined settings give undefined here, so the page is not offered until they are there and
  // have the flag set.
  isOffered: ({ settings }) => settings?.ord_enabled,
  Screen: OrdScreen,
};

/**
 * Unlike the switches on other pages, these rows are not marked `savesAtOnce`, since a half-typed
 * token should not be stored.
 */
function OrdScreen({ title, onBack }: SettingsPageProps) {
  return (
    <SettingsSubScreen title={title} onBack={onBack} keyboard topic="ord_settings">
      <SettingsTable rows={rows} />
    </SettingsSubScreen>
  );
}
