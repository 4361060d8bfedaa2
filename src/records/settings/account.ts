import { type RecordReader, recordReader } from '@/records/recordReader';

/** What the service answers once it has done what a request without a result asked for. */
export const readDone: RecordReader<{ ok: true }> = recordReader<{ ok: true }>(
  ({ ok }) => ok === true,
  { ok: true },
);

/** What goes with an account, and what the service keeps of it for a while. */
export type AccountDeletionSummary = {
  /** Advertising posts that are still to be taken down. */
  ad_timers: number;
  ord_reports_open: number;
  payments: number;
  /** How long payments, reports and advertising records are kept, without name and e-mail. */
  keep_days: number;
  password_required: boolean;
};

const counts = ['ad_timers', 'ord_reports_open', 'payments', 'keep_days'] as const;

/** Whoever deletes an account must know all that goes, so nothing missing is filled in. */
export const readDeletionSummary = recordReader<AccountDeletionSummary>(
  (summary) =>
    counts.every((name) => Number.isInteger(summary[name])) &&
    typeof summary.password_required === 'boolean',
  { ad_timers: 0, ord_reports_open: 0, payments: 0, keep_days: 0, password_required: true },
);
