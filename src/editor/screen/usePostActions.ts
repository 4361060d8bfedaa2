import { mayHaveReachedVk } from '@/core/api/mayHaveReachedVk';
import { MAYBE_PUBLISHED_TEXT } from '@/core/errors/errorTexts';
import { isDeepEqual } from '@/core/isDeepEqual';
import { toast } from '@/core/toast';
import { useStableCallbacks } from '@/core/useStableCallbacks';
import { ALREADY_OUT_TEXT, ITEM_CHANGED_TEXT } from '@/garage/data/writes/tellWriteError';
import { ENDS_BEFORE_START_TEXT, endsBeforeStart } from '@/post/ads/placementEnd';
import { withCommunity } from '@/post/group/withCommunity';
import { describePersonalOptions } from '@/post/options/listPersonalOptions';
import { getPublishedComment, getPublishedText } from '@/post/story/storyDraft';
import { serviceNow } from '@/records/serviceClock';
import { joinSentences } from '@/ui/format/joinSentences';
import { type Question, showConfirm } from '@/ui/showConfirm';
import { useMounted } from '@/ui/useMounted';
import { warnOfNoValue } from '@/variables/variables';
import type { PostEditor } from './usePostEditor';
import type { Series } from './useSeries';

/** Save, send, retry, delete. Rights are checked again after each question, as they can change meanwhile. */
export function usePostActions(editor: PostEditor, series: Series) {
  const { session, host, item, env, isEditable, isUploading } = editor;
  const isMounted = useMounted();
  const isSaved = () => !isUploading && session.isIdle() && !session.isUnsaved();
  const mayPublish = () =>
    isMounted.current && isEditable && env.canPublish && isSaved() && !editor.problem;
  /** Of an advertisement whose placement has an end; also tells the user. */
  function wouldEndAtOnce() {
    const isOver = endsBeforeStart(item, serviceNow());
    if (isOver) toast.error(ENDS_BEFORE_START_TEXT);
    return isOver;
  }
  /** A photo that `confirmComplete` adds has to be saved first. */
  const isReady = async () =>
    mayPublish() && !wouldEndAtOnce() && (await editor.confirmComplete()) && mayPublish();
  const warning = mayHaveReachedVk(item.fail_reason) && MAYBE_PUBLISHED_TEXT;
  async function ask({ message = '', ...question }: Question) {
    const text = getPublishedText(item.post_text, item);
    const comment = getPublishedComment(item.auto_comment_text, item);
    const told = joinSentences(warning, message, describePersonalOptions(item, env.teamName));
    const complete = await warnOfNoValue(told, text, env, comment);
    if (!isMounted.current) return false;
    return showConfirm({ ...question, message: withCommunity(complete, editor.askedGroupName) });
  }
  const sendLabel = item.story_only ? 'Опубликовать' : 'Отправить';

  /** What a question is about; another device can change it while the question is open. */
  const getAsked = () => ({ groupId: editor.env.groupId, revision: session.getRevision() });
  function hasChanged(asked: ReturnType<typeof getAsked>) {
    if (!isMounted.current || isDeepEqual(asked, getAsked())) return false;
    toast.info(item.status === 'sent' ? ALREADY_OUT_TEXT : ITEM_CHANGED_TEXT);
    return true;
  }

  // Stable callbacks: called after a question, they see the current state, not that of the press.
  const confirmed = useStableCallbacks({
    async send(asked: ReturnType<typeof getAsked>) {
      if (hasChanged(asked) || !mayPublish()) return;
      if (await session.sendNow()) editor.media.current?.removeFailed();
    },
    retry(asked: ReturnType<typeof getAsked>) {
      if (!hasChanged(asked) && mayPublish()) void session.retry();
    },
    async remove(hard: boolean, revision: number) {
      if (!isMounted.current || !isEditable || session.store.getState().isDeleting) return;
      session.store.setState({ isDeleting: true });
      await host.onDelete(item.id, hard, revision);
      session.store.setState({ isDeleting: false });
    },
  });

  return {
    sendLabel,

    async save(thenClose: boolean) {
      if (!(await editor.confirmComplete()) || !isMounted.current) return;
      const isAllSaved = await session.save(env.canPublish || !env.profileLoaded);
      if (!thenClose) return;
      const close = async () => {
        if (!isMounted.current) return;
        // "Save and close" also creates the posts of a schedule that was typed.
        const isDone = !series.hasPendingDays || (await series.make());
        if (!isDone || !isMounted.current) return;
        editor.media.current?.removeFailed();
        host.onBack();
      };
      if (isAllSaved) await close();
      else session.onceOwnIsKept(() => void close());
    },

    async send() {
      if (!(await isReady())) return;
      const [title, message] = item.story_only
        ? ['Опубликовать историю?', 'История будет опубликована немедленно']
        : ['Отправить сейчас?', 'Пост будет отправлен немедленно.'];
      const asked = getAsked();
      if (await ask({ title, message, yes: sendLabel })) confirmed.send(asked);
    },

    async retry() {
      if (!(await isReady())) return;
      const asked = getAsked();
      const message = 'Статус будет сброшен на «Запланировано».';
      if (await ask({ title: 'Повторить отправку?', message, yes: 'Повторить' })) {
        confirmed.retry(asked);
      }
    },

    async remove() {
      if (!isEditable) return;
      const { trashEnabled } = editor.env;
      const { revision } = getAsked();
      const question = trashEnabled ? TO_TRASH : FOR_GOOD;
      const isAgreed = (trashEnabled && isSaved()) || (await showConfirm(question));
      if (isAgreed) await confirmed.remove(!trashEnabled, revision);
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
