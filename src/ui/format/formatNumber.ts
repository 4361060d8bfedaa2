/** pluralize(3, 'пост', 'поста', 'постов') is "3 поста". */
export function pluralize(count: number, one: string, few: string, many: string): string {
  return `${count} ${pluralForm(count, one, few, many)}`;
}

/** The word alone, such as a verb that agrees: pluralForm(21, 'Создана', 'Создано', 'Создано') is "Создана". */
export function pluralForm(count: number, one: string, few: string, many = few): string {
  const lastTwo = Math.abs(count) % 100;
  if (lastTwo >= 11 && lastTwo <= 14) return many;
  const last = lastTwo % 10;
  if (last === 1) return one;
  return last >= 2 && last <= 4 ? few : many;
}

/** 12345 is "12 345", with no-break spaces. */
export const groupDigits = (count: number) => String(count).replace(/\B(?=(\d{3})+$)/g, '\u00A0');

/** 7 is "07". */
export const twoDigits = (value: number | string) => String(value).padStart(2, '0');

/** The length of a video: 125 seconds are "2:05". */
export const formatDuration = (seconds: number) =>
  `${Math.floor(seconds / 60)}:${twoDigits(Math.floor(seconds % 60))}`;
