/*
 * Pins down the calendar edges of the deadline and of the period's end, and the exact wording of
 * the explanations.
 */
import { getOrdDeadlineLabel, isOrdPeriodOver, ordReportExplanation } from './ordReportTexts';

// The cases cover a short and a leap February, the turn of the year, and a day that doesn't exist,
// which must give null instead of rolling over.
test.each([
  ['2026-01-15', 'Подать до 28\u00A0февраля'],
  ['2028-01-31', 'Подать до 29\u00A0февраля'],
  ['2026-03-31', 'Подать до 30\u00A0апреля'],
  ['2026-12-01', 'Подать до 30\u00A0января'],
  ['2026-11-31', null],
  ['скоро', null],
  [null, null],
])('a placement that ends on %s: %s', (date, label) =>
  expect(getOrdDeadlineLabel(date)).toBe(label),
);

// Months count from zero here, so `now` is 1 March.
test.each([
  ['2026-02-28', true],
  ['2025-12-31', true],
  ['2026-03-01', false],
  ['2027-01-01', false],
  [null, false],
])('in March 2026 the period that ends on %s is over: %s', (date, isOver) =>
  expect(isOrdPeriodOver(date, new Date(2026, 2, 1))).toBe(isOver),
);

test.each([
  [
    { status: 'ready', erid: null, is_self_promotion: false },
    'В отчёте нет erid: регистрацию креатива и договора проверьте в Яндекс ОРД. К подаче: акт и статистика ещё не отправлены.',
  ],
  [
    { status: 'draft', erid: '2V', is_self_promotion: true },
    'erid получен: креатив передан в Яндекс ОРД. Черновик: статистика ещё не отправлена. Самореклама: договор и акт не отправляются.',
  ],
] as const)('a report %j', (report, text) => expect(ordReportExplanation(report)).toBe(text));
