/*
 * Checks the sentences about deleting an account, with attention to Russian number agreement, and
 * the reader of the summary they are built from. Each case changes a few fields of a summary in
 * which all the counts are zero.
 */
import { readDeletionSummary } from '@/records/settings/account';
import { deletionLines } from './deletionLines';

const nothing = {
  ad_timers: 0,
  ord_reports_open: 0,
  payments: 0,
  keep_days: 1095,
  password_required: true,
};

test('what goes with an account is told in numbers that agree', () => {
  // With all counts at zero only the general line is left, and a missing summary gives that same
  // line.
  const [all, ...others] = deletionLines(nothing);
  expect(others).toEqual([]);
  expect(deletionLines(undefined)).toEqual([all]);
  // Drops the general line, so index 0 below is the first line caused by the change.
  const lines = (change: Partial<typeof nothing>) =>
    deletionLines({ ...nothing, ...change }).slice(1);
  expect(lines({ ad_timers: 1, ord_reports_open: 1 })).toEqual([
    '1 рекламный пост ждёт снятия по таймеру — RAZUDE снимет его в срок и после удаления.',
    '1 отчёт ОРД ещё не подан — RAZUDE подаст его сама.',
    'Платежи, отчёты ОРД и рекламные записи хранятся без имени и почты 1095 дней, затем стираются.',
  ]);
  // 21 takes the singular noun and verb in Russian, but the pronoun is plural, as there are still
  // many posts.
  expect(lines({ ad_timers: 21 })[0]).toMatch(/^21 рекламный пост ждёт .* снимет их /);
  expect(lines({ ord_reports_open: 3 })[0]).toBe(
    '3 отчёта ОРД ещё не поданы — RAZUDE подаст их сама.',
  );
  // Payments alone add only the line about keeping records, and a period of 0 days doesn't remove
  // it.
  expect(lines({ payments: 2, keep_days: 0 })).toHaveLength(1);
});

test('a summary with anything missing counts as none', () => {
  expect(readDeletionSummary(nothing)).toEqual(nothing);
  expect(readDeletionSummary({ ...nothing, payments: undefined })).toBeUndefined();
});
