import Warehouse from 'lucide-react-native/icons/warehouse';
import type { Question } from '@/ui/showConfirm';
import type { SettingsPage, SettingsPageProps } from '../SettingsPage';
import { SettingsSubScreen } from '../SettingsSubScreen';
import { type SettingsRow, SettingsTable } from '../SettingsTable';
import {
  AUTO_DELETE_OPTIONS,
  AUTO_REFRESH_OPTIONS,
  describeAge,
  TRASH_CLEAN_OPTIONS,
} from './garageOptions';

/**
 * Asks before a shorter time is set: the next cleaning deletes all that is older, so one stray tap could
 * empty a section.
 */
function askIfSooner(
  before: number | null,
  hours: string | number | null,
  question: Omit<Question, 'isDestructive'>,
): Question | undefined {
  const isSooner = typeof hours === 'number' && (before === null || hours < before);
  return isSooner ? { ...question, isDestructive: true } : undefined;
}

const rows: readonly SettingsRow[] = [
  {
    kind: 'choice',
    field: 'vkAutoRefreshInterval',
    title: 'Автообновление',
    options: AUTO_REFRESH_OPTIONS,
  },
  {
    kind: 'choice',
    field: 'garageAutoDeleteHours',
    title: 'Авто-удаление «Без таймера»',
    options: AUTO_DELETE_OPTIONS,
    question: (hours, { garageAutoDeleteHours, trashEnabled }) =>
      askIfSooner(garageAutoDeleteHours, hours, {
        title: 'Удалять посты без таймера?',
        message: `Посты старше ${describeAge(hours)} скоро сами ${
          trashEnabled ? 'уйдут в корзину' : 'удалятся навсегда: корзина выключена'
        }.`,
        yes: 'Удалять',
      }),
  },
  {
    kind: 'switch',
    field: 'trashEnabled',
    title: 'Корзина включена',
    subtitle: 'При удалении записи попадают в корзину',
  },
  {
    kind: 'choice',
    field: 'trashAutoCleanHours',
    title: 'Самоочищение',
    options: TRASH_CLEAN_OPTIONS,
    isOff: ({ trashEnabled }) => !trashEnabled,
    question: (hours, { trashAutoCleanHours }) =>
      askIfSooner(trashAutoCleanHours, hours, {
        title: 'Очищать корзину?',
        message: `Всё, что лежит в ней дольше ${describeAge(hours)}, скоро удалится навсегда.`,
        yes: 'Очищать',
      }),
  },
];

export const garagePage: SettingsPage = {
  route: 'garage',
  title: 'Гараж',
  icon: Warehouse,
  summary: ({ form: { garageAutoDeleteHours: hours, trashEnabled } }) => {
    const { label = `${hours}ч` } = AUTO_DELETE_OPTIONS.find(({ value }) => value === hours) ?? {};
    const time = label.toLowerCase().replace('неделя', 'неделю');
    const deleting = hours === null ? 'не удаляются' : `удаляются через ${time}`;
    return `Ожидающие ${deleting} · корзина ${trashEnabled ? 'вкл' : 'выкл'}`;
  },
  Screen: GarageSettingsScreen,
};

function GarageSettingsScreen({ title, onBack }: SettingsPageProps) {
  return (
    <SettingsSubScreen title={title} onBack={onBack} guard={false}>
      <SettingsTable rows={rows} savesAtOnce />
    </SettingsSubScreen>
  );
}
