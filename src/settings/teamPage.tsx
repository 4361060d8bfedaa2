/*
 * Describes the team row of the hub, offered only when `hasTeams` holds.
 */
import UsersRound from 'lucide-react-native/icons/users-round';
import { TeamScreen } from '@/team/TeamScreen';
import type { SettingsPage } from './SettingsPage';

export const teamPage: SettingsPage = {
  route: 'team',
  title: 'Команда',
  icon: UsersRound,
  summary: 'Приглашения, участники и сообщества',
  isIndependent: true,
  isOffered: ({ hasTeams }) => hasTeams,
  // Passes on only `onBack`, so the page's title is not handed to `TeamScreen`.
  Screen: ({ onBack }) => <TeamScreen onBack={onBack} />,
};
