import { useState } from 'react';
import { useMounted } from '@/ui/useMounted';
import type { PersistedForm } from './createPersistedForm';

/** Runs a write that ends a form, such as a save, and closes its screen once that has succeeded. */
export function useWriteAndClose(form: Pick<PersistedForm<object>, 'finish'>, onBack: () => void) {
  const [isBusy, setIsBusy] = useState(false);
  const isOpen = useMounted();

  async function writeAndClose(write: () => Promise<unknown>) {
    setIsBusy(true);
    // The mutation has shown its error.
    const isDone = await write().then(
      () => true,
      () => false,
    );
    if (isDone) void form.finish();
    setIsBusy(false);
    if (isDone && isOpen.current) onBack();
  }
  return { isBusy, writeAndClose };
}
