type Option<T> = { label: string; value: T };

const hours = {
  off: { label: 'Откл.', value: null },
  one: { label: '1ч', value: 1 },
  three: { label: '3ч', value: 3 },
  six: { label: '6ч', value: 6 },
  twelve: { label: '12ч', value: 12 },
  day: { label: 'День', value: 24 },
  twoDays: { label: '2 дня', value: 48 },
  threeDays: { label: '3 дня', value: 72 },
  week: { label: 'Неделя', value: 168 },
} satisfies Record<string, Option<number | null>>;

/** Hours after which waiting garage items are deleted. */
export const AUTO_DELETE_OPTIONS: readonly Option<number | null>[] = [
  hours.off,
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
  hours.off,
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

export const optionLabel = <T>(options: readonly Option<T>[], value: T): string =>
  options.find((option) => option.value === value)?.label ?? 'Откл.';
