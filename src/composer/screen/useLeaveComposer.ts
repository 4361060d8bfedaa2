import { askToDiscard, useLeaveGuard } from '@/ui/form/useLeaveGuard';
import type { Composer } from '../draft/createComposer';

/** Every way out of the composer asks first when the user's work is unsaved. */
export function useLeaveComposer(composer: Composer, onBack: () => void): () => void {
  return useLeaveGuard((leave) => {
    // A save goes on without the screen, and keeps the draft until it has succeeded.
    if (!composer.hasWork() || composer.store.getState().task === 'saving') return false;
    const giveUp = () => {
      composer.discard();
      leave();
    };
    const message = composer.isUntouched()
      ? 'Новость не сохранена — введённое будет потеряно. Выйти?'
      : 'Новость не сохранена, но останется черновиком: он откроется кнопкой «+». Выйти?';
    return askToDiscard(giveUp, { message });
  }, onBack);
}
