/** The form of "сообщество" that goes with a number. */
export function pluralGroups(count: number): string {
  const lastTwo = Math.abs(count) % 100;
  const last = lastTwo % 10;
  if (lastTwo > 10 && lastTwo < 20) return 'сообществ';
  if (last === 1) return 'сообщество';
  return last > 1 && last < 5 ? 'сообщества' : 'сообществ';
}
