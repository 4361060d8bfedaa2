import CircleQuestion from 'lucide-react-native/icons/circle-question-mark';
import MessageCircle from 'lucide-react-native/icons/message-circle';
import { openSupport } from '@/navigation/supportStore';
import { accountPage } from './account/accountPage';
import { appearancePage } from './appearancePage';
import { communitiesPage } from './communities/communitiesPage';
import { notificationsPage } from './notificationsPage';
import type { SettingsLink, SettingsPage, SettingsRoute } from './SettingsPage';
import { vkKeyPage } from './vkKey/vkKeyPage';

const supportLink: SettingsLink = {
  title: 'Поддержка',
  icon: MessageCircle,
  summary: 'Вопрос, баг или идея — ответим на почту',
  isIndependent: true,
  open: openSupport,
};

const helpLink: SettingsLink = {
  title: 'Справка',
  icon: CircleQuestion,
  summary: 'Как всё устроено, ответы на частые вопросы',
  isIndependent: true,
  open: ({ openHelp }) => openHelp({ page: 'start' }),
};

type Section = { label?: string; rows: readonly (SettingsPage | SettingsLink)[] };

/** The hub from top to bottom. A new page is a file of its own and a line here. */
export const settingsPages: readonly Section[] = [
  { rows: [supportLink, accountPage] },
  { label: 'Работа с сообществами', rows: [communitiesPage] },
  { label: 'Приложение', rows: [notificationsPage, appearancePage, helpLink, vkKeyPage] },
];

export const pageOf = (route: SettingsRoute): SettingsPage | undefined =>
  settingsPages
    .flatMap(({ rows }) => rows)
    .find((row): row is SettingsPage => 'route' in row && row.route === route);
