import { useEffect } from 'react';
import { askToDiscard, useLeaveGuard } from '@/ui/form/useLeaveGuard';
import type { KeptForm } from './createKeptForm';

type Options = {
  /** What is being saved stays on the device until it is, so nothing need be asked. */
  isSaving?: boolean;
  /** A picture is being read. */
  isUploading?: boolean;
  question?: Parameters<typeof askToDiscard>[1];
};

/** Every way out of a form's editor asks first while something in it is unsaved; returns its "Назад". */
export function useLeaveForm(
  form: Pick<KeptForm<object>, 'isChanged' | 'giveUp' | 'secure'>,
  onBack: () => void,
  { isSaving = false, isUploading = false, question }: Options = {},
) {
  const { secure } = form;
  useEffect(() => {
    // The app may end before the answer.
    if (isSaving) void secure();
  }, [isSaving, secure]);

  return useLeaveGuard((agreed) => {
    if (isSaving || !(isUploading || form.isChanged())) return false;
    return askToDiscard(() => {
      form.giveUp();
      agreed();
    }, question);
  }, onBack);
}
