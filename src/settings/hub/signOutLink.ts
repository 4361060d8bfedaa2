import LogOut from 'lucide-react-native/icons/log-out';
import { useAuth } from '@/core/session/useAuth';
import { showAlert } from '@/platform/alert';
import type { SettingsLink } from '../SettingsPage';

export const signOutLink: SettingsLink = {
  title: 'Выйти из аккаунта',
  icon: LogOut,
  summary: ({ email }) => email ?? 'Данные останутся на сервере — войти можно снова',
  isIndependent: true,
  open: () =>
    showAlert(
      'Выйти из аккаунта?',
      'Сообщества, посты и настройки останутся на сервере — войти можно тем же логином. Несохранённое на этом телефоне будет удалено.',
      [
        { text: 'Отмена', style: 'cancel' },
        {
          text: 'Выйти',
          style: 'destructive',
          onPress: () => void useAuth.getState().logout(),
        },
      ],
    ),
};
