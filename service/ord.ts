/*
 * Keeps an account's advertising reports and moves them from draft to submitted. Publishing an ad
 * adds a draft, the end of its placement makes the draft ready, and a submission by request or by
 * the service itself closes it or marks it with an error. The functions change the stored objects
 * in place, so the routes and the background work see the same state. The missing requisites of an
 * ad are worked out separately, from the item itself.
 */
import { generateUuidv7, utcNow } from '@/records/idsAndTimes';
import { type OrdReport, OrdReportSchema, OrdReportUpdateSchema } from '@/records/ord';
import type { GarageItem } from '@/records/posts/garage';
import { checked, type Family, readBody, refuse } from './family';
import { type Account, perAccount } from './world';

/** `submissions` counts how often the registry got the report, which should be once. */
type StoredReport = OrdReport & { submissions: number };

const getReports = perAccount(({ data }) =>
  ((data.ordReports ?? []) as Partial<OrdReport>[]).map((fields) => newReport(fields)),
);

/**
 * Reports with an error count as open, along with drafts and ready ones.
 */
export const countOpenReports = (account: Account) =>
  getReports(account).filter(({ status }) => status !== 'submitted').length;

/**
 * The given fields override the generated ids and time. `submissions` is set after the schema
 * check and starts from zero.
 */
const newReport = (fields: Partial<OrdReport>): StoredReport => ({
  ...checked(OrdReportSchema, {
    id: generateUuidv7(),
    garage_item_id: generateUuidv7(),
    created_at: utcNow(),
    ...fields,
  }),
  submissions: 0,
});

/**
 * The Swedish locale writes a day as year-month-day. The day is that of the server's time zone,
 * and null stays null.
 */
const toDay = (moment: string | null) => moment && new Date(moment).toLocaleDateString('sv');

/** What the registry still needs to know before it gives an ad its erid. */
export function findMissingRequisites(item: GarageItem): string[] {
  // Self-promotion has no outside advertiser, so only the ККТУ code is needed: spreading `false`
  // adds no fields.
  const needed = {
    'код ККТУ': item.ord_kktu_code,
    ...(!item.ord_self_promotion && {
      'имя рекламодателя': item.ord_advertiser_name,
      'ИНН рекламодателя': item.ord_advertiser_inn,
      'дату договора': item.ord_contract_date,
    }),
  };
  // A filled value gives an empty array, which `flatMap` drops. What remains is the names of the
  // empty ones, ready to be shown.
  return Object.entries(needed).flatMap(([name, value]) => (value ? [] : name));
}

/**
 * Five fixed characters and the last eight of a UUID, which come from its random part: 13 in all.
 */
export const newErid = () => `2Vtzq${generateUuidv7().slice(-8)}`;

/** The draft that each published ad begins. */
export function addReport(account: Account, item: GarageItem) {
  // Added at the front, so the newest report comes first in the list.
  getReports(account).unshift(
    newReport({
      garage_item_id: item.id,
      vk_post_id: item.vk_post_id,
      is_self_promotion: item.ord_self_promotion,
      erid: item.erid,
      advertiser_name: item.ord_self_promotion ? null : item.ord_advertiser_name,
      advertiser_inn: item.ord_self_promotion ? null : item.ord_advertiser_inn,
      amount: item.ord_self_promotion ? null : item.ord_contract_amount,
      date_start_fact: toDay(utcNow()),
      date_end_plan: toDay(item.ord_delete_at),
      item_preview: item.post_text?.trim().slice(0, 120) || null,
      group_id: item.target_group,
    }),
  );
}

/** The post is gone from VK, and its report can be submitted. */
export function endPlacement(account: Account, item: GarageItem) {
  const report = getReports(account).find(({ garage_item_id }) => garage_item_id === item.id);
  // Also returns when the item has no report. A second call changes nothing, because the status is
  // no longer "draft", and so the first end date stays.
  if (report?.status !== 'draft') return;
  Object.assign(report, { status: 'ready', date_end_fact: toDay(utcNow()), shows_fact: 412 });
}

function submit(report: StoredReport) {
  // Advertising for somebody else needs an act number and an amount other than zero. Failing this
  // is saved in the report and returned as an ordinary response; once the fields are filled in,
  // the report can be submitted again and the error is cleared.
  if (!report.is_self_promotion && !(report.act_number && report.amount)) {
    const error_message = 'Укажите номер акта и сумму';
    return Object.assign(report, { status: 'error', error_message });
  }
  return Object.assign(report, {
    status: 'submitted',
    submitted_at: utcNow(),
    error_message: null,
    submissions: report.submissions + 1,
  });
}

/** Now and then the service submits a report by itself. */
export function submitWaitingReport(account: Account) {
  // Takes one ready report per call, the nearest to the front. Reports with an error wait for a
  // person.
  const report = getReports(account).find(({ status }) => status === 'ready');
  if (report) submit(report);
}

export const ord: Family = (app) => {
  const find = (account: Account, id: string) =>
    getReports(account).find((report) => report.id === id) ?? refuse(404, 'Отчёта больше нет');

  app.get('/ord/reports', (c) => c.json(getReports(c.var.account)));

  app.patch('/ord/reports/:id', async (c) => {
    const update = await readBody(c, OrdReportUpdateSchema);
    const report = find(c.var.account, c.req.param('id'));
    // Must come before the assignment below, which changes the stored report itself.
    if (report.status === 'submitted') refuse(409, 'Отчёт уже подан, изменить его нельзя');
    return c.json(Object.assign(report, update));
  });

  app.post('/ord/reports/:id/submit', (c) =>
    c.json(submit(find(c.var.account, c.req.param('id')))),
  );
};
