import { toast } from '@/core/toast';
import { useStableCallbacks } from '@/core/useStableCallbacks';
import { ITEM_CHANGED_TEXT } from '@/garage/data/writes/tellWriteError';
import { withCommunity } from '@/post/group/withCommunity';
import { utcNow } from '@/records/stamps';
import { showConfirm } from '@/ui/showConfirm';
import { useMounted } from '@/ui/useMounted';
import type { PostEditor } from './usePostEditor';
import type { Series } from './useSeries';

/** What is done with the post as a whole. Each question is followed by another look at the rights. */
export function usePostActions(editor: PostEditor, series: Series) {
  const { session, host, item, isShared, env, isEditable, isUploading } = editor;
  const isMounted = useMounted();
  const { id } = item;
  const isSaved = () => !isUploading && session.isIdle() && !session.isUnsaved();
  const mayPublish = () =>
    isMounted.current && isEditable && env.canPublish && isSaved() && !editor.problem;
  const revisionIn = (revision: number) => (isShared ? revision : undefined);
  const sendLabel = item.story_only ? 'Опубликовать' : 'Отправить';

  // The answers to the questions act on what is true when they are given.
  const confirmed = useStableCallbacks({
    send(askedFor: string | null) {
      if (!mayPublish()) return;
      if (askedFor !== editor.env.groupId) return toast.info(ITEM_CHANGED_TEXT);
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
      const isAllSaved = await session.save(env.canPublish);
      if (!thenClose || !isAllSaved || !isMounted.current) return;
      // Who closes with days written counts on their posts.
      const isDone = !series.isWaiting || (await series.make());
      if (isDone && isMounted.current) host.onBack();
    },

    async send() {
      if (!mayPublish()) return;
      const [title, message] = item.story_only
        ? ['Опубликовать историю?', 'История будет опубликована немедленно']
        : ['Отправить сейчас?', 'Пост будет отправлен немедленно.'];
      const { groups, groupId } = editor.env;
      const place = groups.length > 1 && editor.groupName;
      const question = { title, message: withCommunity(message, place), yes: sendLabel };
      if (await showConfirm(question)) confirmed.send(groupId);
    },

    async retry() {
      if (!mayPublish()) return;
      const message = 'Статус будет сброшен на «Запланировано».';
      if (await showConfirm({ title: 'Повторить отправку?', message, yes: 'Повторить' })) {
        confirmed.retry();
      }
    },

    async remove() {
      if (!isEditable) return;
      const { trashEnabled } = editor.env;
      const question = trashEnabled ? TO_TRASH : FOR_GOOD;
      const isAgreed = (trashEnabled && isSaved()) || (await showConfirm(question));
      if (isAgreed) await confirmed.remove(!trashEnabled);
    },
  };
}

const TO_TRASH = {
  title: 'Несохранённые изменения',
  message: 'В корзину попадёт только то, что сохранено.',
  yes: 'В корзину',
  no: 'Остаться',
  isDestructive: true,
};
const FOR_GOOD = {
  title: 'Удалить навсегда?',
  message: 'Действие необратимо.',
  yes: 'Удалить',
  isDestructive: true,
};
