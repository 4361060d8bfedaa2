import { type LeaveQuestion, useLeaveQuestion } from '@/navigation/leaveQuestion';
import { useBackPress } from '@/ui/layout/useBackPress';
import { showConfirm } from '@/ui/showConfirm';

/**
 * Every way out of a screen asks first while something in it is unsaved: its "Назад", which calls what
 * this returns, the back button, and whatever else would close or replace the place it stands in.
 */
export function useLeaveGuard(question: LeaveQuestion, onBack: (() => void) | undefined) {
  useLeaveQuestion(question);
  function leave() {
    if (onBack && !question(onBack)) onBack();
  }
  useBackPress(onBack && leave);
  return leave;
}

type Texts = { title?: string; message?: string; leave?: string };

/** The usual question of such a guard. */
export function askToDiscard(
  leave: () => void,
  {
    title = 'Несохранённые изменения',
    message = 'Все изменения будут потеряны. Выйти?',
    leave: yes = 'Выйти',
  }: Texts = {},
): true {
  void showConfirm({ title, message, yes, no: 'Остаться', isDestructive: true }).then(
    (isAgreed) => {
      if (isAgreed) leave();
    },
  );
  return true;
}
