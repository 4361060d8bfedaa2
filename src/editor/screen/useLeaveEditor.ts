import { askToDiscard, useLeaveGuard } from '@/ui/form/useLeaveGuard';
import type { PostEditor } from './usePostEditor';

/** Every way out of the editor asks first when something is unsaved. Returns that of "Назад". */
export function useLeaveEditor({ session, media, host, isUploading }: PostEditor): () => void {
  return useLeaveGuard((leave) => {
    session.saveFields();
    if (session.isUnsaved() || isUploading) return askToDiscard(leave);
    if (!media.current?.hasFailed()) return false;
    void media.current.confirmComplete().then((isAgreed) => {
      if (isAgreed) leave();
    });
    return true;
  }, host.onBack);
}
