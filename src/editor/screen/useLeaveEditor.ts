import { askToDiscard, useLeaveGuard } from '@/ui/form/useLeaveGuard';
import type { PostEditor } from './usePostEditor';

/** Every way out of the editor asks first when something is unsaved. Returns that of "Назад". */
export function useLeaveEditor({ session, media, host, isUploading }: PostEditor): () => void {
  return useLeaveGuard((leave) => {
    session.saveFields();
    if (!session.isUnsaved() && !isUploading && !media.current?.hasUnfinished()) return false;
    return askToDiscard(() => {
      session.discard();
      leave();
    });
  }, host.onBack);
}
