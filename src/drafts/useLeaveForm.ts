import { useEffect } from 'react';
import { askToDiscard, useLeaveGuard } from '@/ui/form/useLeaveGuard';
import type { PersistedForm } from './createPersistedForm';

type Options = {
  /** What is being saved stays on the device until it is, so nothing need be asked. */
  isSaving?: boolean;
  /** A picture is being read. */
  isUploading?: boolean;
  question?: Parameters<typeof askToDiscard>[1];
};

/** Every way out of a form's editor asks first while something in it is unsaved; returns its "Назад". */
export function useLeaveForm(
  form: Pick<PersistedForm<object>, 'isChanged' | 'discard' | 'flush'>,
  onBack: () => void,
  { isSaving = false, isUploading = false, question }: Options = {},
) {
  const { flush } = form;
  useEffect(() => {
    // The app may end before the answer.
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
