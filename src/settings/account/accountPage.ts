/*
 * Describes the account page for the settings hub; being independent, it opens even when the
 * settings could not be loaded.
 */
import User from 'lucide-react-native/icons/user';
import { buildSettings } from '@/platform/build/buildSettings';
import type { SettingsPage } from '../SettingsPage';
import { AccountScreen } from './AccountScreen';

export const accountPage: SettingsPage = {
  route: 'account',
  title: 'Аккаунт',
  icon: User,
  // Without an email only the version remains, with no separator before it.
  summary: ({ email }) =>
    [email, `версия ${buildSettings.appVersion || '?'}`].filter(Boolean).join(' · '),
  isIndependent: true,
  Screen: AccountScreen,
};
