import { groupDigits } from './groupDigits';

/** pluralize(3, 'пост', 'поста', 'постов') is "3 поста"; a thousand and more are grouped: "12 345 постов". */
export function pluralize(count: number, one: string, few: string, many: string): string {
  return `${groupDigits(count)} ${nounForm(Math.abs(count) % 100, one, few, many)}`;
}

function nounForm(lastTwo: number, one: string, few: string, many: string): string {
  if (lastTwo >= 11 && lastTwo <= 14) return many;
  const last = lastTwo % 10;
  if (last === 1) return one;
  return last >= 2 && last <= 4 ? few : many;
}
