/*
 * Loads the ad reports, saves their acts and submits them. One cached list under `reportsKey`
 * serves them all: updates and submissions put the changed report into it, and a submission then
 * has the list fetched again. As replies can get lost, both kinds of write come with a function
 * that reads the list from the service to find out whether they took effect. Submissions also go
 * through a runner keyed by report id, whose status the button reads.
 */
import { type QueryClient, useMutation, useQuery, useQueryClient } from '@tanstack/react-query';
import { api } from '@/core/api/api';
import { createOnceRunner } from '@/core/api/createOnceRunner';
import { validateListReply, validateReply } from '@/core/api/validateReply';
import { verifyWrite } from '@/core/api/writeOutcome';
import { changeItem } from '@/core/cache/listChanges';
import { LIST_FRESH_MS } from '@/core/cache/listFreshness';
import { optimisticWrite } from '@/core/cache/optimisticWrite';
import { changeCached } from '@/core/cache/refetchOutdated';
import { tellError } from '@/core/errors/tellError';
import { toast } from '@/core/toast';
import { isKnownReport, type OrdReport, type OrdReportUpdate, readOrdReport } from '@/records/ord';

const reportsKey = ['ordReports'] as const;

const loadReports = async () =>
  validateListReply((await api.get('/ord/reports')).data, readOrdReport);

export const useOrdReports = (enabled = true) =>
  useQuery({
    queryKey: reportsKey,
    queryFn: loadReports,
    staleTime: LIST_FRESH_MS,
    // An ad that has just been published has its draft already.
    refetchOnMount: 'always',
    enabled,
  });

/**
 * Finds the report in a freshly loaded list, past the query cache, because its callers need the
 * service's present state. A report that is gone throws.
 */
async function loadReport(id: string): Promise<OrdReport> {
  const report = (await loadReports()).find((each) => each.id === id);
  if (!report) throw new Error('Отчёта больше нет');
  return report;
}

const storeReport = (report: OrdReport) => changeItem<OrdReport>(report.id, report);

type Update = { id: string; patch: OrdReportUpdate };

/** Saves the act's number and amount. */
export function useUpdateOrdReport() {
  const client = useQueryClient();
  return useMutation({
    // The cached report takes the patch before the request is sent; `storeReport` then replaces it
    // with the whole record from the service.
    mutationFn: ({ id, patch }: Update) =>
      optimisticWrite(
        client,
        reportsKey,
        changeItem<OrdReport>(id, patch as Partial<OrdReport>),
        () => verifyWrite(sendUpdate({ id, patch }), () => findUpdated({ id, patch })),
        storeReport,
      ),
    meta: { callerTellsError: true },
  });
}

const sendUpdate = async ({ id, patch }: Update) =>
  validateReply((await api.patch(`/ord/reports/${id}`, patch)).data, readOrdReport);

/**
 * The update counts as done only if every patched field has exactly the value sent: `{ amount:
 * null }` needs a report whose amount is null. Otherwise the result is undefined.
 */
async function findUpdated({ id, patch }: Update) {
  const report = await loadReport(id);
  const names = Object.keys(patch) as (keyof OrdReportUpdate)[];
  return names.every((name) => report[name] === patch[name]) ? report : undefined;
}

const UNKNOWN_STATUS_TEXT = 'Проверьте отчёт в кабинете Яндекс ОРД: возможно, он уже подан';

const submissions = createOnceRunner('ord_submissions');

/** For the button: "checking" after a lost reply. */
export const useOrdSubmission = (id: string) => submissions.useStatus(id);

/** After a lost reply the service may still be sending the report to the registry: how long to check. */
const CHECK_WINDOW_MS = 30_000;

/** Submits a report exactly once, though the service and other devices may do it, too. */
async function submitReport(id: string): Promise<{ report: OrdReport; isEarlier: boolean }> {
  // Stays undefined until `prepare` has read the report, which also tells an outcome found earlier
  // from one of this attempt.
  let before: OrdReport | undefined;
  // If the report had failed with "A" before, finding "A" again proves nothing, while "B" is a new
  // outcome.
  const isAnswer = (report: OrdReport) =>
    report.status === 'submitted' ||
    // Only an error that is newer than this attempt tells its outcome.
    (report.status === 'error' && before !== undefined && !isSameOutcome(report, before));
  return submissions.change(id, {
    findDone: async () => {
      const report = await loadReport(id);
      return isAnswer(report) ? { report, isEarlier: before === undefined } : undefined;
    },
    // Reads the state just before sending. A status this app doesn't know stops the attempt, since
    // the report may already be submitted.
    async prepare() {
      const current = await loadReport(id);
      if (!isKnownReport(current)) throw new Error(UNKNOWN_STATUS_TEXT);
      before = current;
    },
    async send() {
      // Another device or the service was faster, so no second request goes out.
      if (before?.status === 'submitted') return { report: before, isEarlier: true };
      const { data } = await api.post(`/ord/reports/${id}/submit`);
      const report = validateReply(data, readOrdReport);
      // A reply without a status reads as a draft, which no submitted report is.
      return {
        report: report.status === 'draft' ? await loadReport(id) : report,
        isEarlier: false,
      };
    },
    waitMs: CHECK_WINDOW_MS,
  });
}

const isSameOutcome = (a: OrdReport, b: OrdReport) =>
  a.status === b.status && a.error_message === b.error_message;

export function useSubmitOrdReport() {
  const client = useQueryClient();
  return useMutation({
    mutationFn: submitReport,
    // Also runs for a report that came back with an error status: the request succeeded, the
    // submission didn't. `tellOutcome` tells them apart.
    onSuccess: ({ report, isEarlier }) => {
      changeCached<OrdReport[]>(client, reportsKey, storeReport(report));
      tellOutcome(report, isEarlier);
    },
    onError: (error) => tellError(error, 'Отчёт не подан'),
    // The returned promise keeps the mutation pending until the refetch ends, so the button stays
    // busy until the list is up to date. This happens after failures, too.
    onSettled: () => refetchReports(client),
  });
}

const refetchReports = (client: QueryClient) => client.invalidateQueries({ queryKey: reportsKey });

/**
 * The unknown status is tested first; it would otherwise pass as "not submitted" and be announced
 * as a failure.
 */
function tellOutcome(report: OrdReport, isEarlier: boolean) {
  const { status, error_message } = report;
  if (!isKnownReport(report)) toast.info(error_message || UNKNOWN_STATUS_TEXT);
  else if (status !== 'submitted')
    toast.error(error_message || 'Не удалось отправить отчёт в Яндекс ОРД');
  else if (isEarlier) toast.info('Отчёт уже подан');
  else toast.success('Данные отчёта отправлены в Яндекс ОРД');
}
