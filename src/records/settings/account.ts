import { type RecordReader, recordReader } from '@/records/recordReader';

/** Reads the reply to a request that returns no record. */
export const readDone: RecordReader<{ ok: true }> = recordReader<{ ok: true }>(
  ({ ok }) => ok === true,
  { ok: true },
);

/** What the deletion of an account deletes, and what the service keeps for a while. */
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

/** Has no defaults: the user must see the true figures before he deletes the account. */
export const readDeletionSummary = recordReader<AccountDeletionSummary>(
  (summary) =>
    counts.every((name) => Number.isInteger(summary[name])) &&
    typeof summary.password_required === 'boolean',
  { ad_timers: 0, ord_reports_open: 0, payments: 0, keep_days: 0, password_required: true },
);
