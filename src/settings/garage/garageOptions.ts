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

export const describeAge = (value: unknown) =>
  Object.values(hours).find((option) => option.value === value)?.age;

/** Hours after which waiting garage items are deleted. */
export const AUTO_DELETE_OPTIONS: readonly Option<number | null>[] = [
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
export const TRASH_CLEAN_OPTIONS: readonly Option<number | null>[] = [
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
export const AUTO_REFRESH_OPTIONS: readonly Option<number>[] = [
  { label: 'Откл.', value: 0 },
  { label: '5 мин', value: 5 },
  { label: '15 мин', value: 15 },
  { label: '30 мин', value: 30 },
  { label: '1 час', value: 60 },
];
