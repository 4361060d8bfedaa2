/*
 * Lists sample advertising reports, one in each of four stages, with fields that fit the stage.
 * The draft has a planned end and points to a post on KITCHEN's wall, found by the beginning of
 * its text; the ready one has an act number, whose absence is what the failed one complains about;
 * the submitted one is self-promotion and names no advertiser. Dates are relative to today, so the
 * finished campaigns lie in the previous two months.
 */
import type { OrdReport } from '@/records/ord';
import { KITCHEN, TOWN } from './communities';
import { hoursBefore } from './daytime';
import { onDay, onWall } from './garage';

/** A day of this month, or of the one so many months ago: "2026-03-04". */
function onDate(monthsAgo: number, day: number) {
  // Read once, so that year and month come from the same moment.
  const now = new Date();
  // The Date constructor accepts a negative month and moves into the year before: in January, one
  // month ago is December. The Swedish locale writes year-month-day in local time, whereas
  // toISOString could shift local midnight to the previous day. Days above 28 would spill over in
  // short months; the callers stay at 25 or below.
  return new Date(now.getFullYear(), now.getMonth() - monthsAgo, day).toLocaleDateString('sv');
}

/** One report of each status. */
export const demoOrdReports = (): Partial<OrdReport>[] => [
  {
    status: 'draft',
    item_preview: 'Ножи «Северная сталь» со скидкой 20\u00a0% до конца недели. Промокод КУХНЯ.',
    advertiser_name: 'ООО «Северная сталь»',
    advertiser_inn: '3905123456',
    erid: '2VtzqvQ7mKd',
    amount: '1500',
    date_start_fact: hoursBefore(4 * 24).slice(0, 10),
    date_end_plan: onDay(10, 12).slice(0, 10),
    shows_fact: 1840,
    group_id: String(KITCHEN),
    vk_post_id: onWall(KITCHEN, 'Ножи «Северная'),
  },
  {
    status: 'ready',
    item_preview: 'Вечерние прогулки на катере «Чайка»: билет на двоих по цене одного.',
    advertiser_name: 'ИП Лебедев Олег Игоревич',
    advertiser_inn: '390576543210',
    erid: '2Vtzqx4LpRn',
    amount: '3000',
    act_number: '20489',
    date_start_fact: onDate(1, 4),
    date_end_fact: onDate(1, 25),
    shows_fact: 12860,
    group_id: String(TOWN),
  },
  {
    status: 'error',
    item_preview: 'Наборы для выпечки от пекарни «Колос»: соберите хлеб за вечер',
    advertiser_name: 'ИП Зернова Мария Петровна',
    advertiser_inn: '390587654321',
    erid: '2Vtzqw9TfBs',
    amount: '2200',
    error_message: 'Укажите номер акта',
    date_start_fact: onDate(1, 10),
    date_end_fact: onDate(1, 17),
    shows_fact: 5312,
    group_id: String(KITCHEN),
  },
  {
    status: 'submitted',
    item_preview: 'Сборник «Сто рецептов Тёплой кухни» — теперь и в печати',
    is_self_promotion: true,
    erid: '2VtzquE2hYc',
    date_start_fact: onDate(2, 3),
    date_end_fact: onDate(2, 20),
    shows_fact: 23104,
    submitted_at: new Date().toISOString(),
    group_id: String(KITCHEN),
  },
];
