import { NO_SCHEDULING_TEXT } from '@/garage/data/scope/garageRights';
import { showConfirm } from '@/ui/showConfirm';
import type { OpenDraft } from '../draft/createOpenDraft';

/**
 * The owner of a team can withdraw a right while an editor writes. Then the post is saved without what it needs that
 * right for, but only if the user agrees; false when he doesn't.
 */
export async function confirmLostRights({ store, host }: OpenDraft): Promise<boolean> {
  const { canPublish, adsAllowed, areRightsKnown } = host();
  if (!areRightsKnown) return true;
  const { draft } = store.getState();
  if (draft.timerEnabled && !canPublish) {
    const isAgreed = await showConfirm({
      title: 'Сохранить без времени?',
      message: NO_SCHEDULING_TEXT,
      yes: 'Без времени',
    });
    if (!isAgreed) return false;
    store.setState({ draft: { ...store.getState().draft, timerEnabled: false } });
  }
  if (draft.editorOptions.is_ad && !adsAllowed) {
    const isAgreed = await showConfirm({
      title: 'Снять пометку о рекламе?',
      message: 'Владелец больше не разрешает редакторам рекламу. Пост сохранится без этой пометки.',
      yes: 'Снять пометку',
    });
    if (!isAgreed) return false;
    const now = store.getState().draft;
    store.setState({ draft: { ...now, editorOptions: { ...now.editorOptions, is_ad: false } } });
  }
  return true;
}
