/*
 * Describes the communities page for the settings hub and builds its one-line summary, in which
 * the number of communities comes from the form with its unsaved edits, but the moderator and
 * greetings counts come from the stored settings.
 */
import Users from 'lucide-react-native/icons/users';
import { pluralize } from '@/ui/format/formatNumber';
import type { HubFacts, SettingsPage } from '../SettingsPage';
import { CommunitiesScreen } from './CommunitiesScreen';

export const communitiesPage: SettingsPage = {
  route: 'communities',
  title: 'Сообщества VK',
  icon: Users,
  summary: communitiesSubtitle,
  Screen: CommunitiesScreen,
};

function communitiesSubtitle({ form, settings, activeGroupName }: HubFacts): string {
  const count = form.groups.length;
  if (count === 0) return 'Добавьте сообщество';
  // Without loaded settings both counts below are 0, and their parts drop out of the line.
  const saved = settings?.groups ?? [];
  // Without the community's key the moderator doesn't work.
  const guarded = saved.filter((each) => each.comment_guard.enabled && each.community_token).length;
  const greeted = saved.filter(({ birthday }) => birthday.enabled).length;
  return [
    pluralize(count, 'сообщество', 'сообщества', 'сообществ'),
    activeGroupName && `активное ${activeGroupName}`,
    guarded > 0 && `Модератор в ${guarded}`,
    greeted > 0 && `Поздравления в ${greeted}`,
  ]
    .filter(Boolean)
    .join(' · ');
}
