import { isAxiosError, isCancel } from 'axios';
import { extractErrorMessage, garageConflict } from '@/core/errors/errorTexts';
import { showAlert } from '@/platform/alert';
import { writeClipboard } from '@/platform/clipboard';
import { generateUuidv7 } from '@/records/stamps';
import { toast } from '@/ui/toast';
import { draftSignature } from './composerDraft';
import { createDraftRequests, type OpenDraft } from './createDraftRequests';
import { ORD_DISABLED_HINT } from './ordDraftFields';
import { isComplete, publicationDelay, type SavedItem, type SaveOutcome } from './saveRules';

type Composer = OpenDraft & {
  /** Counts how often a screen has opened the draft; 0 while none shows it. */
  opening: () => number;
  startAfresh: () => void;
};

type Attempt = {
  signature: string;
  immediate: boolean;
  closeAfterSave: boolean;
  /** The opening in which the user asked for it; none for what an earlier run of the app has sent. */
  opening?: number;
};

const isGone = (error: unknown) => isAxiosError(error) && error.response?.status === 404;

/** Saves and sends the draft of an open composer; every outcome is told, whether it is still open or not. */
export function createDraftSaver(composer: Composer) {
  const { store, text, keeper, host, target, opening, isCurrent } = composer;
  const requests = createDraftRequests(composer);
  const { isShared, findEarlier } = requests;

  const signature = () =>
    draftSignature(text.read(), store.getState().draft, target()?.group_id ?? null);

  function canSave() {
    const { draft, task, isUploading, loadingError } = store.getState();
    const isFree = !task && !isUploading && !loadingError;
    return isFree && target() !== null && isComplete(text.read(), draft);
  }

  async function saveDraft(immediate: boolean, closeAfterSave = true): Promise<void> {
    if (!canSave() || (immediate && (store.getState().saved || isShared()))) return;
    store.setState({ task: 'saving' });
    try {
      if (await host().confirmMedia()) await save(immediate, closeAfterSave);
    } catch (error) {
      tell(error, closeAfterSave);
    }
    store.setState({ task: null });
  }

  async function save(immediate: boolean, closeAfterSave: boolean) {
    const { openRequest } = store.getState();
    const earlier = await findEarlier();
    if (!isCurrent()) return;
    if (openRequest && earlier) {
      if (immediate || earlier.kind !== 'saved') {
        return finish(earlier, { ...openRequest, closeAfterSave, opening: opening() });
      }
      remember(earlier.item);
      store.setState({ openRequest: undefined });
    }
    const { saved } = store.getState();
    const draft = requests.permitted();
    if (saved && saved.revision === undefined) return askAboutStored(saved.id, closeAfterSave);
    if (immediate && draft.isAd && !host().ordEnabled) return toast.error(ORD_DISABLED_HINT);
    const delay = immediate ? 0 : publicationDelay(draft, Date.now());
    if (typeof delay === 'object') return toast.error(delay.problem);

    // From here on the post belongs to this community, whichever the account turns to.
    store.setState({ targetGroup: target()?.group_id });
    const attempt = { signature: signature(), immediate, closeAfterSave, opening: opening() };
    const payload = requests.payloadOf(immediate, delay);
    const outcome = saved
      ? await requests.change(saved, payload)
      : await requests.create(payload, attempt.signature);
    if (isCurrent()) await finish(outcome, attempt);
  }

  async function finish(outcome: SaveOutcome, attempt: Attempt) {
    const isChanged = signature() !== attempt.signature;
    store.setState({ openRequest: undefined });
    if (outcome.kind === 'failed') return toast.error(outcome.message);
    if (outcome.kind === 'published') {
      const leave = await complete(attempt);
      toast.success(`Новость отправлена в VK${isChanged ? ' без последних правок' : ''}`);
      tellPublished(outcome);
      return leave();
    }
    remember(outcome.item);
    if (outcome.kind === 'refused') {
      const leave = await complete(attempt);
      toast.error(outcome.message, undefined, 10_000);
      return leave();
    }
    const { story_only } = store.getState().draft.editorOptions.story;
    const what = story_only ? 'История' : 'Новость';
    // A series repeats the post as it is stored: the newest words belong into it first.
    const count = isChanged ? null : await requests.createSeries();
    const leave = await complete(attempt);
    toast.success(
      count === null ? `${what} добавлена в гараж` : `${what} в гараже + ${count} по расписанию`,
    );
    leave();
  }

  function tellPublished({ warning, storyFailure }: Extract<SaveOutcome, { kind: 'published' }>) {
    if (warning) showAlert('Пост вышел, но есть замечание', warning);
    if (!storyFailure) return;
    showAlert('Пост вышел, история не вышла', storyFailure, [
      { text: 'Открыть в Гараже', onPress: host().showGarage },
      { text: 'Понятно', style: 'cancel' },
    ]);
  }

  function remember({ id, revision }: SavedItem) {
    const { saved } = store.getState();
    const known = saved?.id === id ? saved.revision : undefined;
    store.setState({ saved: { id, revision: revision ?? known } });
  }

  /** What was written since the save began stays open and unsaved. Otherwise returns the way on. */
  async function complete(attempt: Attempt): Promise<() => void> {
    const stay = () => {};
    if (signature() !== attempt.signature || store.getState().isUploading) {
      if (attempt.immediate && !store.getState().saved) await beginAnother();
      await keeper.write();
      return stay;
    }
    await keeper.settle();
    store.setState({ task: null });
    if (!opening()) return stay;
    // Whoever has come back meanwhile came to write.
    if (opening() !== attempt.opening) return composer.startAfresh;
    const { onBack = composer.startAfresh, showGarage, onCreated } = host();
    if (attempt.immediate) return onBack;
    const { saved } = store.getState();
    if (!attempt.closeAfterSave) return () => saved && onCreated(saved.id);
    return () => {
      onBack();
      if (!isShared()) showGarage();
    };
  }

  /** The draft has gone out as it was; what has been written since is a post of its own. */
  async function beginAnother() {
    await keeper.settle();
    store.setState({ draftId: generateUuidv7(), targetGroup: null });
  }

  function tell(error: unknown, closeAfterSave: boolean) {
    if (isCancel(error) || !isCurrent()) return;
    const conflict = garageConflict(error);
    if (conflict && opening()) {
      const { title, rev: revision } = conflict;
      store.setState({ conflict: { title, revision, closeAfterSave } });
    } else if (isGone(error) && store.getState().saved) {
      forgetSaved();
    } else {
      // Elsewhere in the app nobody would know what the reason is about.
      const about = opening() ? '' : 'Новость осталась в черновике. ';
      toast.error(about + extractErrorMessage(error));
    }
  }

  /** The item was deleted elsewhere; the draft must not go with it. */
  function forgetSaved() {
    store.setState({ saved: null, scheduleCreated: false });
    toast.info('Записи больше нет в Гараже. Сохраните черновик как новую');
  }

  async function readStored(id: string) {
    const item = await host().api.getFresh(id);
    if (!item) throw new Error('Запись недоступна. Повторите загрузку');
    return item;
  }

  async function askAboutStored(id: string, closeAfterSave: boolean) {
    const { edit_rev: revision } = await readStored(id);
    const title = 'Запись уже сохранена. Оставить ваши правки или посмотреть сохранённую версию?';
    if (isCurrent()) store.setState({ conflict: { title, revision, closeAfterSave } });
  }

  /** Learns what has become of a restored draft since it was written. */
  async function reload() {
    const { saved, openRequest } = store.getState();
    if (!saved && !openRequest) return;
    store.setState({ task: 'loading', loadingError: null });
    try {
      const earlier = await findEarlier();
      if (openRequest && earlier && isCurrent()) {
        await finish(earlier, { ...openRequest, closeAfterSave: true });
      } else if (saved) {
        const { target_group } = await readStored(saved.id);
        const { targetGroup } = store.getState();
        if (isCurrent()) store.setState({ targetGroup: targetGroup ?? target_group });
      }
    } catch (error) {
      if (isGone(error)) forgetSaved();
      // Without a saved item nothing stands in the way: the next save asks again what became of the last.
      else if (!isCancel(error) && isCurrent() && saved) {
        const loadingError =
          'Не удалось открыть сохранённую запись. Повторите загрузку, чтобы продолжить правку';
        store.setState({ loadingError });
      }
    }
    store.setState({ task: null });
  }

  async function settleConflict(settle: (id: string) => Promise<void>) {
    const { saved, conflict, task } = store.getState();
    if (!saved || !conflict || task) return;
    store.setState({ task: 'settling' });
    try {
      await settle(saved.id);
    } catch (error) {
      if (!isCancel(error) && isCurrent()) toast.error(extractErrorMessage(error));
    }
    store.setState({ task: null });
  }

  /** The draft replaces the stored version. */
  async function keepCreationConflict() {
    const { conflict } = store.getState();
    await settleConflict(async (id) => {
      const revision = conflict?.revision ?? (await readStored(id)).edit_rev;
      store.setState({ saved: { id, revision }, conflict: null });
    });
    if (conflict && !store.getState().conflict) await saveDraft(false, conflict.closeAfterSave);
  }

  /** The stored version replaces the draft, whose text goes to the clipboard. */
  async function viewCreationConflict() {
    await settleConflict(async (id) => {
      await writeClipboard(text.read()).catch(() => {
        throw new Error('Не удалось скопировать ваш текст. Правки остались в редакторе');
      });
      const item = await readStored(id);
      if (!isCurrent() || !opening()) return;
      store.setState({ conflict: null });
      await keeper.settle();
      host().onCreated(id, item);
      toast.info('Ваш текст скопирован');
    });
  }

  return { saveDraft, reload, keepCreationConflict, viewCreationConflict };
}
