import { askToDiscard, type DiscardTexts, useLeaveGuard } from './useLeaveGuard';
import type { RecordForm } from './useRecordForm';

/**
 * Asks before the page of a `useRecordForm` with unsaved changes is left; returns the handler of its "Назад". During a
 * save the page can be left, and a toast tells the outcome, unless it `waitsForSave`.
 */
export const useLeaveRecordForm = <T extends object>(
  { isChanged, isSaving, reset }: RecordForm<T>,
  onBack: (() => void) | undefined,
  { waitsForSave = false, ...texts }: { waitsForSave?: boolean } & DiscardTexts = {},
) =>
  useLeaveGuard(
    (agreed) =>
      isSaving
        ? waitsForSave
        : isChanged &&
          askToDiscard(() => {
            reset();
            agreed();
          }, texts),
    onBack,
  );
