import { askToDiscard, useLeaveGuard } from './useLeaveGuard';
import type { RecordForm } from './useRecordForm';

/**
 * Every way out of a record's page asks first while something in it is unsaved; returns its "Назад". A save
 * under way goes on without the page, and tells how it ended, unless the page `waitsForSave`.
 */
export const useLeaveRecordForm = <T extends object>(
  { isChanged, isSaving, reset }: RecordForm<T>,
  onBack: () => void,
  { waitsForSave = false } = {},
) =>
  useLeaveGuard(
    (agreed) =>
      isSaving
        ? waitsForSave
        : isChanged &&
          askToDiscard(() => {
            reset();
            agreed();
          }),
    onBack,
  );
