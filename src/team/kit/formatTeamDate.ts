import { formatDate } from '@/ui/format/formatDate';

/** "2 января в 11:00", with the year when it is another one; a dash for an invalid date. */
export function formatTeamDate(text: string, now = new Date()): string {
  const isThisYear = new Date(text).getFullYear() === now.getFullYear();
  return formatDate(text, isThisYear ? 'd MMMM в HH:mm' : 'd MMMM yyyy г. в HH:mm', now) || '—';
}
