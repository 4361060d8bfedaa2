import { type LeaveQuestion, useLeaveQuestion } from '@/navigation/leaveQuestion';
import { useBackPress } from '@/ui/layout/useBackPress';
import { showConfirm } from '@/ui/showConfirm';

/**
 * Asks `question` before a screen with unsaved changes is closed, whether by the back button, by navigation elsewhere,
 * or by the screen's own "Назад", which must call the returned function.
 */
export function useLeaveGuard(question: LeaveQuestion, onBack: (() => void) | undefined) {
  useLeaveQuestion(question);
  function leave() {
    if (onBack && !question(onBack)) onBack();
  }
  useBackPress(onBack && leave);
  return leave;
}

export type DiscardTexts = { title?: string; message?: string; leave?: string };

/** The question of a page with "Сохранить"; `message` says what isn't saved. */
export const toUnsavedQuestion = (message: string): DiscardTexts => ({
  title: 'Есть несохранённые изменения',
  message,
  leave: 'Не сохранять',
});

/** The usual question of a leave guard. */
export function askToDiscard(
  leave: () => void,
  {
    title = 'Несохранённые изменения',
    message = 'Все изменения будут потеряны. Выйти?',
    leave: yes = 'Выйти',
  }: DiscardTexts = {},
): true {
  void showConfirm({ title, message, yes, no: 'Остаться', isDestructive: true }).then(
    (isAgreed) => {
      if (isAgreed) leave();
    },
  );
  return true;
}
