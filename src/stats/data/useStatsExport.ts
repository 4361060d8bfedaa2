import { isCancel } from 'axios';
import { useEffect, useRef, useState } from 'react';
import { api } from '@/core/api/api';
import { logFailure } from '@/core/errors/localLog';
import { tellError } from '@/core/errors/tellError';
import { shareText } from '@/platform/files/shareText';
import { useIsInFront } from '@/ui/layout/BackHandlerScope';
import type { StatsPeriod } from './publishedPosts';

/**
 * Shares the statistics of a period as a CSV. Leaving the page, switching the community or signing out
 * cancels the export, so that no share sheet opens later.
 */
export function useStatsExport(groupId: string | null) {
  const isInFront = useIsInFront();
  const request = useRef<AbortController>(undefined);
  const [isExporting, setIsExporting] = useState(false);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a change of either cancels the request.
  useEffect(() => () => request.current?.abort(), [groupId, isInFront]);

  async function exportCsv(period: StatsPeriod) {
    const started = new AbortController();
    const { signal } = started;
    request.current = started;
    setIsExporting(true);
    try {
      const params = { period, group_id: groupId ?? undefined };
      const { data } = await api.get('/stats/export/csv', { params, signal, _isText: true });
      if (signal.aborted) return;
      const day = new Date().toISOString().slice(0, 10);
      await shareText(data, `stats_${day}.csv`, 'text/csv');
    } catch (error) {
      if (isCancel(error) || signal.aborted) return;
      // Only the message: the error object contains the access token.
      logFailure('CSV export error:', error);
      tellError(error, 'Не удалось выгрузить статистику');
    } finally {
      if (request.current === started) setIsExporting(false);
    }
  }
  return { exportCsv, isExporting };
}
