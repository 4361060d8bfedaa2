import { askToDiscard, type DiscardTexts, useLeaveGuard } from './useLeaveGuard';
import type { RecordForm } from './useRecordForm';

/**
 * Asks before the page of a `useRecordForm` with unsaved changes is left; returns the handler of its "Назад". What is
 * being saved needs no question: a toast tells the outcome. With `waitsForSave` the page stays open until then.
 */
export const useLeaveRecordForm = <T extends object>(
  { hasUnsent, isSaving, reset }: RecordForm<T>,
  onBack: (() => void) | undefined,
  { waitsForSave = false, ...texts }: { waitsForSave?: boolean } & DiscardTexts = {},
) =>
  useLeaveGuard(
    (agreed) =>
      (isSaving && waitsForSave) ||
      (hasUnsent &&
        askToDiscard(() => {
          reset();
          agreed();
        }, texts)),
    onBack,
  );
