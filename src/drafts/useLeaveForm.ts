import { useEffect } from 'react';
import { askToDiscard, useLeaveGuard } from '@/ui/form/useLeaveGuard';
import type { PersistedForm } from './createPersistedForm';

type Options = {
  /** No question during a save: the draft stays on the device until the save has succeeded. */
  isSaving?: boolean;
  /** A picked picture is still being read. */
  isUploading?: boolean;
  question?: Parameters<typeof askToDiscard>[1];
};

/** Asks before an editor with unsaved changes is left, whichever way; returns the handler of its "Назад". */
export function useLeaveForm(
  form: Pick<PersistedForm<object>, 'isChanged' | 'discard' | 'flush'>,
  onBack: () => void,
  { isSaving = false, isUploading = false, question }: Options = {},
) {
  const { flush } = form;
  useEffect(() => {
    // The app may be killed before the reply.
    if (isSaving) void flush();
  }, [isSaving, flush]);

  return useLeaveGuard((agreed) => {
    if (isSaving || !(isUploading || form.isChanged())) return false;
    return askToDiscard(() => {
      form.discard();
      agreed();
    }, question);
  }, onBack);
}
