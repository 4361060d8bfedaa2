import type { BirthdayConfig, BirthdayPeriod, BirthdayRun } from '@/records/settings/birthday';
import { pluralize } from '@/ui/format/formatNumber';

const EVERY_DAY = { value: 'day', label: 'Каждый день', summary: 'Каждый день' } as const;

/** How often greetings go out; `summary` also tells on which day. */
export const PERIODS: readonly { value: BirthdayPeriod; label: string; summary: string }[] = [
  EVERY_DAY,
  { value: '3days', label: 'Каждые 3 дня', summary: 'Каждые 3 дня' },
  { value: 'week', label: 'Раз в неделю', summary: 'По понедельникам' },
  { value: 'month', label: 'Раз в месяц', summary: '1-го числа' },
];

/** The state of a community's greetings in one line. */
export function birthdaySubtitle(config: BirthdayConfig | undefined): string {
  if (!config?.enabled) return 'Выключены';
  const { summary } = PERIODS.find(({ value }) => value === config.period) ?? EVERY_DAY;
  return `${summary} в ${config.post_time}`;
}

const shortenDay = (day: string) => day.replace(/^\d{4}-(\d\d)-(\d\d).*$/s, '$2.$1');

/** The days whose birthdays a run covers. */
export function formatCoverage(start: string, end: string): string {
  const days = [shortenDay(start), shortenDay(end)];
  return [...new Set(days)].join('–');
}

const pluralNames = (count: number) => pluralize(count, 'именинник', 'именинника', 'именинников');
const pluralPosts = (count: number) => pluralize(count, 'пост', 'поста', 'постов');

const join = (...parts: (string | false | undefined)[]) => parts.filter(Boolean).join(' · ');

/** What a run of the greetings has done. */
export function runSubtitle(run: BirthdayRun): string {
  const error = run.error?.trim();
  switch (run.status) {
    case 'pending':
      return 'публикуется…';
    case 'empty':
      return 'именинников нет';
    case 'error':
      return join(
        run.posts_count > 0 && `вышло ${pluralPosts(run.posts_count)}`,
        `ошибка: ${error || 'неизвестная'}`,
      );
    default:
      return join(describeGreeted(run), error);
  }
}

function describeGreeted({ names_count, skipped_count, posts_count }: BirthdayRun): string {
  if (skipped_count > 0) return `поздравили ${names_count} из ${names_count + skipped_count}`;
  if (names_count === 0) return 'именинников нет';
  return join(pluralNames(names_count), posts_count > 1 && pluralPosts(posts_count));
}

export function runTone({ status, skipped_count, error }: BirthdayRun): 'err' | 'warn' | undefined {
  if (status === 'error') return 'err';
  return status === 'posted' && (skipped_count > 0 || error?.trim()) ? 'warn' : undefined;
}

/** The id of the run's post at VK; undefined if there is none, or if only the community's short name is known. */
export function runPostId(gid: string, run: BirthdayRun): string | undefined {
  const hasPost = run.status === 'posted' || (run.status === 'error' && run.posts_count > 0);
  const number = /^-?(\d+)$/.exec(gid.trim())?.[1];
  return hasPost && run.vk_post_id && number ? `-${number}_${run.vk_post_id}` : undefined;
}

/** That time of the day of `base`; 9:00 if the text is no time. */
export function timeToDate(time: string, base = new Date()): Date {
  const [, hours = 9, minutes = 0] = /^(\d\d?):(\d\d)$/.exec(time.trim()) ?? [];
  const date = new Date(base);
  date.setHours(Number(hours), Number(minutes), 0, 0);
  return date;
}

/** When the first greeting after a change of the schedule goes out. */
export function firstPostHint(time: string, now: Date): string {
  const day = now < timeToDate(time, now) ? 'сегодня' : 'завтра';
  return `Первый пост — ${day} в ${time}`;
}
