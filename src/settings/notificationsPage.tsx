import Bell from 'lucide-react-native/icons/bell';
import type { SettingsForm } from '@/core/settings/settingsForm';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppToggle } from '@/ui/kit/AppToggle';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import { useSettingsForm } from './form/SettingsFormProvider';
import type { SettingsPage, SettingsPageProps } from './SettingsPage';
import { SettingsSubScreen } from './SettingsSubScreen';

type Switch = { field: keyof SettingsForm; title: string; subtitle: string };

const pushes: readonly Switch[] = [
  {
    field: 'notifyNewSuggested',
    title: 'Новые предложенные',
    subtitle: 'При появлении новых предложенных постов',
  },
  {
    field: 'notifyPosted',
    title: 'Размещённые',
    subtitle: 'Когда новости размещены по таймеру',
  },
  { field: 'notifyErrors', title: 'Ошибки', subtitle: 'Push при ошибках API и сети' },
  {
    field: 'notifyMessages',
    title: 'Сообщения сообщества',
    subtitle: 'При получении новых сообщений от пользователей',
  },
  {
    field: 'notifyCommentGuard',
    title: 'Модератор',
    subtitle: 'Когда модератор удаляет комментарий (не чаще раза в 10 минут на сообщество)',
  },
  {
    field: 'notifyBotLeads',
    title: 'Заявки от бота',
    subtitle: 'Когда бот-секретарь собрал заявку на рекламу',
  },
];

const home: readonly Switch[] = [
  {
    field: 'showLastPostIndicator',
    title: 'Время последнего поста',
    subtitle: 'Показывать сколько прошло с последнего поста',
  },
];

export const notificationsPage: SettingsPage = {
  route: 'notifications',
  title: 'Уведомления',
  icon: Bell,
  summary: ({ form }) =>
    `${pushes.filter(({ field }) => form[field]).length} из ${pushes.length} включены`,
  Screen: NotificationsScreen,
};

function NotificationsScreen({ title, onBack }: SettingsPageProps) {
  return (
    <SettingsSubScreen title={title} onBack={onBack} guard={false}>
      <Switches list={pushes} />
      <SectionLabel>На главной</SectionLabel>
      <Switches list={home} />
    </SettingsSubScreen>
  );
}

function Switches({ list }: { list: readonly Switch[] }) {
  const { form, setAndSave } = useSettingsForm();
  return (
    <AppGroup>
      {list.map(({ field, title, subtitle }) => (
        <AppToggle
          key={field}
          title={title}
          subtitle={subtitle}
          value={form[field] === true}
          onValueChange={(isOn) => setAndSave({ [field]: isOn })}
        />
      ))}
    </AppGroup>
  );
}
