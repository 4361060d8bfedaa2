import { showAlert } from '@/platform/dialogs/alert';

const MANUAL_KEY_SHARED_TEXT =
  'Ключ сообщества вставьте в Настройки → Сообщества VK → нужное сообщество → Ключ сообщества. Личную страницу подключайте кнопкой «Войти через ВКонтакте».';
const LEGACY_KEY_SHARED_TITLE = 'Личные ключи больше не вставляются';
const LEGACY_KEY_SHARED_TEXT =
  'Войдите кнопкой «Войти через ВКонтакте»: в мастере подключения или в Настройки → Вход ВКонтакте.';

/** Says where a shared key belongs that can't be taken as it is. */
export function showKeyHint(kind: 'manual_key' | 'legacy_user_key'): void {
  if (kind === 'manual_key') showAlert('Добавление ключа сообщества', MANUAL_KEY_SHARED_TEXT);
  else showAlert(LEGACY_KEY_SHARED_TITLE, LEGACY_KEY_SHARED_TEXT);
}
