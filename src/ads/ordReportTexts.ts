import type { OrdReport, OrdReportStatus } from '@/records/ord';
import { getKnown } from '@/records/recordReader';
import { serviceNow } from '@/records/serviceClock';
import { dayAndMonth } from '@/ui/format/formatDate';
import { pickerToDatePart } from '@/ui/format/scheduleDates';

type Period = Pick<OrdReport, 'date_end_fact' | 'date_end_plan'>;

export const getEndDate = ({ date_end_fact, date_end_plan }: Period) =>
  date_end_fact || date_end_plan;

/** A date of the report, "2026-03-04", in local time. */
function readDate(date: string | null): Date | undefined {
  const read = new Date(`${date}T00:00`);
  // Some engines take the 31st of November for the 1st of December.
  return pickerToDatePart(read) === date ? read : undefined;
}

export const formatReportDate = (date: string | null) =>
  readDate(date) && date ? date.split('-').reverse().join('.') : '—';

/** Until when the report is due: the 30th of the month after the placement, in February its last day. */
export function getOrdDeadlineLabel(date: string | null): string | null {
  const end = readDate(date);
  if (!end) return null;
  const [year, month] = [end.getFullYear(), end.getMonth()];
  const lastDay = new Date(year, month + 2, 0).getDate();
  return `Подать до ${dayAndMonth(new Date(year, month + 1, Math.min(30, lastDay)))}`;
}

/** A placement can be reported from the first day of the month after its end. */
export function isOrdPeriodOver(date: string | null, now = new Date(serviceNow())): boolean {
  const end = readDate(date);
  const firstOfMonth = new Date(now.getFullYear(), now.getMonth(), 1);
  return end !== undefined && end < firstOfMonth;
}

type Explained = Pick<OrdReport, 'status' | 'erid' | 'is_self_promotion'>;

/** What the registry knows of the ad by now, and what is still to be sent. */
export function ordReportExplanation(report: Explained): string {
  const { erid, is_self_promotion: isOwn } = report;
  const registration = erid
    ? `erid получен: ${isOwn ? 'креатив передан' : 'креатив и договор переданы'} в Яндекс ОРД. `
    : `В отчёте нет erid: регистрацию ${isOwn ? 'креатива' : 'креатива и договора'} проверьте в Яндекс ОРД. `;
  const waiting = `${isOwn ? 'статистика' : 'акт и статистика'} ещё не отправлен${isOwn ? 'а' : 'ы'}.`;
  const sent = isOwn
    ? 'Статистика показов отправлена.'
    : 'Акт, связь акта с креативом и статистика показов отправлены.';
  const states: Record<OrdReportStatus, string> = {
    draft: `Черновик: ${waiting}`,
    ready: `К подаче: ${waiting}`,
    submitted: `${sent} Итог обработки в ОРД и ЕРИР проверьте в кабинете.`,
    error:
      'Ошибка подачи отчёта: возможна частичная отправка данных. Проверьте кабинет перед повтором.',
  };
  const ending = isOwn ? ' Самореклама: договор и акт не отправляются.' : '';
  const state =
    getKnown(states, report.status) ??
    'Эта версия приложения не знает, подан ли отчёт: проверьте в кабинете.';
  return registration + state + ending;
}
