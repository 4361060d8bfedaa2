import { useLeaveQuestion } from '@/navigation/leaveQuestion';
import { showAlert } from '@/platform/alert';
import { useBackPress } from '@/ui/layout/useBackPress';
import type { Composer } from '../draft/createComposer';

/** Every way out of the composer asks first when the user's work is unsaved. */
export function useLeaveComposer(composer: Composer, onBack?: () => void): () => void {
  function ask(leave: () => void): boolean {
    // A save goes on without the screen, and keeps the draft until it has succeeded.
    if (!composer.hasWork() || composer.store.getState().task === 'saving') return false;
    const giveUp = () => {
      composer.giveUp();
      leave();
    };
    showAlert(
      'Несохранённые изменения',
      'Новость не сохранена — введённое будет потеряно. Выйти?',
      [
        { text: 'Остаться', style: 'cancel' },
        { text: 'Выйти', style: 'destructive', onPress: giveUp },
      ],
    );
    return true;
  }
  useLeaveQuestion(ask);

  function leave() {
    if (onBack && !ask(onBack)) onBack();
  }

  useBackPress(onBack && leave);

  return leave;
}
