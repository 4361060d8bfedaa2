import { showAlert } from '@/platform/alert';
import { useAuth } from './useAuth';

export function askToSignOut() {
  showAlert(
    'Выйти из аккаунта?',
    'Сообщества, посты и настройки останутся на сервере — войти можно тем же логином. Несохранённое на этом телефоне будет удалено.',
    [
      { text: 'Отмена', style: 'cancel' },
      { text: 'Выйти', style: 'destructive', onPress: () => void useAuth.getState().logout() },
    ],
  );
}
