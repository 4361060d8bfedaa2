import { useSteadyHandlers } from '@/core/useSteadyHandlers';
import { showAlert } from '@/platform/dialogs/alert';
import { utcNow } from '@/records/stamps';
import { useMounted } from '@/ui/useMounted';
import type { PostEditor } from './usePostEditor';

/** What is done with the post as a whole. Each question is followed by another look at the rights. */
export function usePostActions(editor: PostEditor) {
  const { session, host, item, isTeam, isEditable, publishAllowed, isUploading } = editor;
  const isMounted = useMounted();
  const { id } = item;
  const isSaved = () => !isUploading && session.isIdle() && !session.isUnsaved();
  const mayPublish = () =>
    isMounted.current && isEditable && publishAllowed && isSaved() && !editor.problem;
  const revisionIn = (revision: number) => (isTeam ? revision : undefined);
  const sendLabel = item.story_only ? 'Опубликовать' : 'Отправить';

  // The answers to the questions act on what is true when they are given.
  const confirmed = useSteadyHandlers({
    send() {
      if (!mayPublish()) return;
      const expected = { status: 'sent', scheduled_at: utcNow() } as const;
      void session.act(expected, (revision) => host.onSendNow(id, revisionIn(revision)));
    },
    retry() {
      if (!mayPublish()) return;
      const expected = { status: 'scheduled' } as const;
      void session.act(expected, (revision) => host.onRetry(id, revisionIn(revision)));
    },
    async remove(hard: boolean) {
      if (!isMounted.current || !isEditable || session.store.getState().isDeleting) return;
      session.store.setState({ isDeleting: true });
      await host.onDelete(id, hard, revisionIn(session.getRevision()));
      session.store.setState({ isDeleting: false });
    },
  });

  return {
    sendLabel,

    async save(thenClose: boolean) {
      const isComplete = (await editor.media.current?.confirmComplete()) ?? true;
      if (!isComplete || !isMounted.current) return;
      const isAllSaved = await session.save(publishAllowed);
      if (thenClose && isAllSaved && isMounted.current) host.onBack();
    },

    send() {
      if (!mayPublish()) return;
      const [title, message] = item.story_only
        ? ['Опубликовать историю?', 'История будет опубликована немедленно']
        : ['Отправить сейчас?', 'Пост будет отправлен немедленно.'];
      showAlert(title, message, [
        { text: 'Отмена', style: 'cancel' },
        { text: sendLabel, onPress: confirmed.send },
      ]);
    },

    retry() {
      if (!mayPublish()) return;
      showAlert('Повторить отправку?', 'Статус будет сброшен на «Запланировано».', [
        { text: 'Отмена', style: 'cancel' },
        { text: 'Повторить', onPress: confirmed.retry },
      ]);
    },

    remove() {
      if (!isEditable) return;
      if (editor.env.trashEnabled && isSaved()) {
        void confirmed.remove(false);
        return;
      }
      if (editor.env.trashEnabled) {
        showAlert('Несохранённые изменения', 'В корзину попадёт только то, что сохранено.', [
          { text: 'Остаться', style: 'cancel' },
          { text: 'В корзину', style: 'destructive', onPress: () => void confirmed.remove(false) },
        ]);
        return;
      }
      showAlert('Удалить навсегда?', 'Действие необратимо.', [
        { text: 'Отмена', style: 'cancel' },
        { text: 'Удалить', style: 'destructive', onPress: () => void confirmed.remove(true) },
      ]);
    },
  };
}
