import { useLeaveQuestion } from '@/navigation/leaveQuestion';
import { showAlert } from '@/platform/alert';
import { useBackPress } from '@/ui/layout/useBackPress';
import type { Composer } from '../draft/createComposer';

/** Every way out of the composer asks first when the user's work is unsaved. */
export function useLeaveComposer(composer: Composer, onBack?: () => void): () => void {
  function ask(leave: () => void): boolean {
    if (!composer.hasWork()) return false;
    showAlert(
      'Несохранённые изменения',
      'Новость не сохранена — введённое будет потеряно. Выйти?',
      [
        { text: 'Остаться', style: 'cancel' },
        { text: 'Выйти', style: 'destructive', onPress: leave },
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
