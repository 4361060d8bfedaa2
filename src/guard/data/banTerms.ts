import { serviceNow } from '@/records/serviceClock';
import { BAN_TERMS, type BanTerm } from '@/records/settings/guard';
import { formatDate } from '@/ui/format/formatDate';
import { showConfirm } from '@/ui/showConfirm';

export const DEFAULT_BAN_TERM: BanTerm = 'week';

const DAY = 24;
const HOURS: Record<BanTerm, number> = {
  ...{ hour: 1, day: DAY, days3: 3 * DAY, week: 7 * DAY, month: 30 * DAY, year: 365 * DAY },
  forever: Number.POSITIVE_INFINITY,
};

/** Whether a ban that ends then, in Unix seconds, is one for this term that was made between `since` and now. */
export function isForTerm(end_date: number, term: BanTerm, since = serviceNow()): boolean {
  if (!end_date || term === 'forever') return !end_date && term === 'forever';
  const length = HOURS[term] * 3_600_000;
  const begun = end_date * 1000 - length;
  // Months differ, and a reply can take its time. The next longer term is twice as long.
  return begun > since - length / 10 && begun < serviceNow() + length / 10;
}

const labels: Record<BanTerm, [chip: string, phrase: string]> = {
  hour: ['час', 'на час'],
  day: ['день', 'на день'],
  days3: ['3 дня', 'на 3 дня'],
  week: ['неделя', 'на неделю'],
  month: ['месяц', 'на месяц'],
  year: ['год', 'на год'],
  forever: ['навсегда', 'навсегда'],
};

export const TERMS = BAN_TERMS.map((key) => ({ key, label: labels[key][0] }));

/** The term as part of a sentence, such as "на неделю"; empty for an unknown one. */
export const termLabel = (term: string | null | undefined) =>
  (term && labels[term as BanTerm]?.[1]) || '';

const FOREVER_BAN_TEXT =
  'Он больше не сможет комментировать и писать в сообщество. Снять блокировку можно в «Чёрном списке».';

/** Asks before a permanent ban. False when the user doesn't want it. */
export const confirmBan = async (term: BanTerm) =>
  term !== 'forever' ||
  showConfirm({
    title: 'Заблокировать навсегда?',
    message: FOREVER_BAN_TEXT,
    yes: 'Заблокировать',
    isDestructive: true,
  });

/** Until when a ban holds, from Unix seconds: "навсегда", or by default "до 5 янв", today "до 15:40". */
export function untilLabel(end_date: number | null, form?: 'd MMM yyyy г.'): string {
  const end = new Date((end_date ?? 0) * 1000);
  if (!end_date || Number.isNaN(end.getTime())) return 'навсегда';
  const isToday = end.toDateString() === new Date(serviceNow()).toDateString();
  return `до ${formatDate(end, form ?? (isToday ? 'HH:mm' : 'day'))}`;
}
