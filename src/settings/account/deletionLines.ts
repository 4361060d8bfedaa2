/*
 * Builds the explanation shown before an account is deleted. The general sentence always comes
 * first, and each kind of unfinished business adds its own line only if its count is above zero.
 */
import type { AccountDeletionSummary } from '@/records/settings/account';
import { pluralForm, pluralize } from '@/ui/format/formatNumber';

/**
 * Goes by the number itself and not by the plural form: 1 gives "его", while 21 gives "их"
 * although its noun is singular.
 */
const them = (count: number) => (count === 1 ? 'его' : 'их');

/** Explains what deleting the account does, one sentence a line. */
export function deletionLines(summary: AccountDeletionSummary | undefined): string[] {
  const lines = ['Сообщества, посты, парсеры и вся история аккаунта удалятся безвозвратно.'];
  if (!summary) return lines;
  const { ad_timers: ads, ord_reports_open: reports, payments, keep_days: days } = summary;
  if (ads > 0) {
    const wait = pluralize(
      ads,
      'рекламный пост ждёт',
      'рекламных поста ждут',
      'рекламных постов ждут',
    );
    lines.push(`${wait} снятия по таймеру — RAZUDE снимет ${them(ads)} в срок и после удаления.`);
  }
  if (reports > 0) {
    const count = pluralize(reports, 'отчёт', 'отчёта', 'отчётов');
    // Two forms are enough for the participle: 1 report is "подан", 3 are "поданы".
    const open = pluralForm(reports, 'подан', 'поданы');
    lines.push(`${count} ОРД ещё не ${open} — RAZUDE подаст ${them(reports)} сама.`);
  }
  // One line covers all three kinds of records, so it appears once however many of them there are.
  // With 1095 days it ends in "1095 дней, затем стираются".
  if (payments > 0 || ads > 0 || reports > 0) {
    lines.push(
      `Платежи, отчёты ОРД и рекламные записи хранятся без имени и почты ${pluralize(days, 'день', 'дня', 'дней')}, затем стираются.`,
    );
  }
  return lines;
}
