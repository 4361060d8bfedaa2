/*
 * Describes the notifications page of the settings: its row on the hub and the screen behind it.
 * Two tables of switches feed the screen, and the first of them is also what the hub's summary
 * counts. The switches save at once, so the screen has no separate step for saving.
 */
import Bell from 'lucide-react-native/icons/bell';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import type { SettingsPage, SettingsPageProps } from './SettingsPage';
import { SettingsSubScreen } from './SettingsSubScreen';
import { type SettingsRow, SettingsTable } from './SettingsTable';

/**
 * The summary takes its total from this array, so a switch added here is counted without further
 * changes.
 */
const pushes: readonly SettingsRow[] = [
  {
    kind: 'switch',
    field: 'notifyNewSuggested',
    title: 'Новые предложенные',
    subtitle: 'При появлении новых предложенных постов',
  },
  {
    kind: 'switch',
    field: 'notifyPosted',
    title: 'Размещённые',
    subtitle: 'Когда новости размещены по таймеру',
  },
  {
    kind: 'switch',
    field: 'notifyErrors',
    title: 'Ошибки',
    subtitle: 'Push при ошибках API и сети',
  },
  {
    kind: 'switch',
    field: 'notifyMessages',
    title: 'Сообщения сообщества',
    subtitle: 'При получении новых сообщений от пользователей',
  },
  {
    kind: 'switch',
    field: 'notifyCommentGuard',
    title: 'Модератор',
    subtitle: 'Когда модератор удаляет комментарий (не чаще раза в 10 минут на сообщество)',
  },
  {
    kind: 'switch',
    field: 'notifyBotLeads',
    title: 'Заявки от бота',
    subtitle: 'Когда бот-секретарь собрал заявку на рекламу',
  },
];

/**
 * Kept apart from `pushes` because this switch is about the home screen and must not count as a
 * notification.
 */
const home: readonly SettingsRow[] = [
  {
    kind: 'switch',
    field: 'showLastPostIndicator',
    title: 'Время последнего поста',
    subtitle: 'Показывать сколько прошло с последнего поста',
  },
];

export const notificationsPage: SettingsPage = {
  route: 'notifications',
  title: 'Уведомления',
  icon: Bell,
  summary: ({ form }) => {
    // With one of the six switches on this gives "1 из 6 включено"; with none or several the
    // plural is used, as in "3 из 6 включены".
    const { length } = pushes.filter(({ field }) => form[field]);
    return `${length} из ${pushes.length} ${length === 1 ? 'включено' : 'включены'}`;
  },
  Screen: NotificationsScreen,
};

/**
 * `guard={false}` goes with `savesAtOnce`: each switch is stored when it is pressed, so no edits
 * are left waiting when the user goes back.
 */
function NotificationsScreen({ title, onBack }: SettingsPageProps) {
  return (
    <SettingsSubScreen title={title} onBack={onBack} guard={false}>
      <SettingsTable rows={pushes} savesAtOnce />
      <SectionLabel>На главной</SectionLabel>
      <SettingsTable rows={home} savesAtOnce />
    </SettingsSubScreen>
  );
}
