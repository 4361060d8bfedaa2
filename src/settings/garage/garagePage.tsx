import Warehouse from 'lucide-react-native/icons/warehouse';
import type { Question } from '@/ui/showConfirm';
import type { SettingsPage, SettingsPageProps } from '../SettingsPage';
import { SettingsSubScreen } from '../SettingsSubScreen';
import { type SettingsRow, SettingsTable } from '../SettingsTable';

type Option<T> = { label: string; value: T };

const off = { label: 'Откл.', value: null };

/** `age` is the genitive, as in "старше недели". */
const hours = {
  one: { label: '1ч', value: 1, age: 'часа' },
  three: { label: '3ч', value: 3, age: '3 часов' },
  six: { label: '6ч', value: 6, age: '6 часов' },
  twelve: { label: '12ч', value: 12, age: '12 часов' },
  day: { label: 'День', value: 24, age: 'дня' },
  twoDays: { label: '2 дня', value: 48, age: '2 дней' },
  threeDays: { label: '3 дня', value: 72, age: '3 дней' },
  week: { label: 'Неделя', value: 168, age: 'недели' },
} satisfies Record<string, Option<number> & { age: string }>;

const describeAge = (value: unknown) =>
  Object.values(hours).find((option) => option.value === value)?.age;

/** Hours after which waiting garage items are deleted. */
const AUTO_DELETE_OPTIONS: readonly Option<number | null>[] = [
  off,
  hours.three,
  hours.six,
  hours.twelve,
  hours.day,
  hours.twoDays,
  hours.threeDays,
  hours.week,
];

/** Hours after which the trash is emptied. */
const TRASH_CLEAN_OPTIONS: readonly Option<number | null>[] = [
  off,
  hours.one,
  hours.three,
  hours.six,
  hours.twelve,
  hours.day,
  hours.twoDays,
  hours.week,
];

/** Minutes between automatic refreshes. */
const AUTO_REFRESH_OPTIONS: readonly Option<number>[] = [
  { label: 'Откл.', value: 0 },
  { label: '5 мин', value: 5 },
  { label: '15 мин', value: 15 },
  { label: '30 мин', value: 30 },
  { label: '1 час', value: 60 },
];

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
