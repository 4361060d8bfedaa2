import { useLeaveQuestion } from '@/navigation/leaveQuestion';
import { showAlert } from '@/platform/alert';
import { useBackPress } from '@/ui/layout/useBackPress';
import type { PostEditor } from './usePostEditor';

/** Every way out of the editor asks first when something is unsaved. Returns that of "Назад". */
export function useLeaveEditor({ session, media, host, isUploading }: PostEditor): () => void {
  function ask(leave: () => void): boolean {
    session.saveFields();
    if (session.isUnsaved() || isUploading) {
      showAlert('Несохранённые изменения', 'Все изменения будут потеряны. Выйти?', [
        { text: 'Остаться', style: 'cancel' },
        { text: 'Выйти', style: 'destructive', onPress: leave },
      ]);
      return true;
    }
    if (!media.current?.hasFailed()) return false;
    void media.current.confirmComplete().then((isAgreed) => {
      if (isAgreed) leave();
    });
    return true;
  }
  useLeaveQuestion(ask);

  function leave() {
    if (!ask(host.onBack)) host.onBack();
  }

  useBackPress(leave);

  return leave;
}
