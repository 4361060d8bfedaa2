import { askToDiscard, useLeaveGuard } from './useLeaveGuard';
import type { RecordForm } from './useRecordForm';

/**
 * Every way out of a record's page asks first while something in it is unsaved; returns its "Назад". A save
 * under way goes on without the page, and tells how it ended.
 */
export const useLeaveRecordForm = <T extends object>(
  { isChanged, isSaving, reset }: RecordForm<T>,
  onBack: () => void,
) =>
  useLeaveGuard(
    (agreed) =>
      isChanged &&
      !isSaving &&
      askToDiscard(() => {
        reset();
        agreed();
      }),
    onBack,
  );
