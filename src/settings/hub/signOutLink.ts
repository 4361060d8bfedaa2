import LogOut from 'lucide-react-native/icons/log-out';
import { askToSignOut } from '@/core/session/askToSignOut';
import type { SettingsLink } from '../SettingsPage';

export const signOutLink: SettingsLink = {
  title: 'Выйти из аккаунта',
  icon: LogOut,
  summary: ({ email }) => email ?? 'Данные останутся на сервере — войти можно снова',
  isIndependent: true,
  open: askToSignOut,
};
