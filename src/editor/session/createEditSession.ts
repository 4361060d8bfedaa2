import { isAxiosError, isCancel } from 'axios';
import { clientErrorStatus } from '@/core/api/writeOutcome';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { garageConflict } from '@/core/errors/revisionConflict';
import { dismissToast, toast } from '@/core/toast';
import { copyTextOfDeletedRecord } from '@/drafts/copyTextOfDeletedRecord';
import { createAutosave } from '@/drafts/createAutosave';
import { type DraftStore, readDraft } from '@/drafts/draftStore';
import type { MediaDraft } from '@/drafts/media/unfinishedMedia';
import type { StepBack } from '@/drafts/stepBack';
import { NO_SCHEDULING_TEXT } from '@/garage/data/scope/garageRights';
import { isEmptyPatch } from '@/garage/data/writes/garagePatch';
import { ITEM_CHANGED_TEXT } from '@/garage/data/writes/tellWriteError';
import { ENDS_BEFORE_START_TEXT, endsBeforeStart } from '@/post/ads/placementEnd';
import { fitStory, type StoryDraft } from '@/post/story/storyDraft';
import type { StoryFlags } from '@/post/story/storyTarget';
import { utcNow } from '@/records/idsAndTimes';
import type { GarageItem, GarageUpdate } from '@/records/posts/garage';
import { serviceNow } from '@/records/serviceClock';
import { INVALID_SCHEDULE_ERROR, PAST_SCHEDULE_ERROR } from '@/ui/format/scheduleDates';
import { createConflictChoice, isPublished } from './createConflictChoice';
import { createEditedPost } from './createEditedPost';
import { getEditorText, type PostDraft } from './createPostDraft';
import { isUnsavedEdits } from './unsavedEdits';

type Write<More = object> = (write: { id: string; rev: number } & More) => Promise<GarageItem>;

/** The writes of the garage that the editor is open in, and how to read a post there. */
type GarageWriter = {
  update: Write<{ patch: GarageUpdate }>;
  sendNow: Write;
  retry: Write;
  getFresh: (id: string) => Promise<GarageItem>;
};

export type EditSession = ReturnType<typeof createEditSession>;

/** The story's settings are saved this long after the last change. */
const STORY_DEBOUNCE_MS = 500;

/**
 * The editing of one post: what is typed, what is being sent, and what waits for the next save. Autosave
 * keeps all that the service doesn't have yet in `draftStore`. A save goes on after the editor has closed.
 */
export function createEditSession(item: GarageItem, draftStore: DraftStore) {
  let writer: GarageWriter | undefined;
  /** How many editors show the post: another tab can have one too. */
  let editors = 0;
  const isOpen = () => editors > 0;
  const fetchFresh = async () => writer?.getFresh(item.id);
  const post = createEditedPost(item, {
    update: async (patch, rev) => writer?.update({ id: item.id, patch, rev }),
    fetchFresh,
    onConflict: (newer) => choice.handleConflict(newer),
    onFailure: tellSaveError,
  });
  const { store, queue, needsSave, isUnsaved, subscribe } = post;
  const autosave = createAutosave(draftStore, post.unsavedEdits);
  subscribe(autosave.saveSoon);

  const choice = createConflictChoice(post, {
    fetchFresh,
    isOpen,
    onDeleted: tellDeleted,
    leaveBehind: autosave.detach,
  });

  /** The last toast said that edits are not saved; so the next success is told, too. */
  let hasShownError = false;
  /** What it said, until nothing is unsaved any more. */
  let failure = '';
  subscribe(() => {
    if (!failure || isUnsaved()) return;
    dismissToast(failure);
    failure = '';
  });

  function tellSaveError(error: unknown, isUnknown: boolean, patch: GarageUpdate) {
    hasShownError = true;
    if (garageConflict(error)) {
      toast.info(ITEM_CHANGED_TEXT);
      void reload();
    } else if (clientErrorStatus(error) === 404) {
      tellDeleted(error);
    } else {
      const text = explainFailure(error, isUnknown, patch);
      toast.error(text);
      // A move to another community leaves nothing unsaved, and stays refused.
      if (isUnsaved()) failure = text;
    }
  }

  function explainFailure(error: unknown, isUnknown: boolean, patch: GarageUpdate) {
    if (isUnknown) return 'Нет связи — неизвестно, сохранились ли правки. Они остались в редакторе';
    if (!hadNoReply(error)) return extractErrorMessage(error);
    return isOpen() && isStoryPatch(patch)
      ? 'Не удалось сохранить настройки истории'
      : 'Не удалось сохранить правки — нет связи';
  }

  function tellDeleted(error: unknown) {
    const own = isUnsaved() ? store.getState().draft.text.read() : '';
    void copyTextOfDeletedRecord(own.trim() ? 'Пост удалили' : extractErrorMessage(error), own);
  }

  function receive(newer: GarageItem) {
    const isNewlyOut = isPublished(newer) && !isPublished(store.getState().edit.stored);
    // A published post must not be shown with edits that it was published without.
    if (isNewlyOut && isUnsaved() && queue.isIdle()) void choice.switchToNewer(newer);
    else queue.receive(newer, !isUnsaved());
  }

  /** After a refused action the user needs to see the post as it is on the service. */
  async function reload() {
    const fresh = await fetchFresh().catch(() => undefined);
    if (fresh) receive(fresh);
  }

  /** `expected` is shown until the reply. The writer tells the errors itself. */
  const publish = (operation: 'sendNow' | 'retry', expected: GarageUpdate) =>
    queue.write(expected, 'action', async (rev) => {
      try {
        return await writer?.[operation]({ id: item.id, rev });
      } catch (error) {
        if (!isCancel(error)) await reload();
        return undefined;
      }
    });

  /** Saves the short fields. Called on blur, when the keyboard closes and before the editor is left. */
  function saveFields() {
    clearTimeout(storyTimer);
    const changes = store.getState().draft.fieldChanges();
    if (!isEmptyPatch(changes)) void queue.write(changes, 'edit');
  }

  /** Adjusts the story to the draft's photos: it can't show one that was removed from the post. */
  function fitStoryTo(draft: PostDraft): Partial<StoryFlags> {
    const { attachments, story } = draft.store.getState();
    const item = queue.getItem();
    if (attachments === item.post_attachments) return {};
    const { changes, notice } = fitStory({ ...item, ...story }, { attachments, isAd: item.is_ad });
    const { story_photo_url, ...flags } = changes;
    if (story_photo_url === null) draft.change({ story: { ...story, story_photo_url } });
    if (notice) toast.info(notice);
    return flags;
  }

  let storyTimer: ReturnType<typeof setTimeout> | undefined;
  let afterConflict: (() => void) | undefined;

  const media: MediaDraft = {
    // Another tab that shows the post already uploads them.
    read: () => (editors > 1 ? { uploads: [] } : store.getState().media),
    save: (unfinished) => store.setState({ media: unfinished }),
    flush: autosave.flush,
  };

  const stepBack: StepBack = {
    read: () => store.getState().stepBack,
    save: (step) => store.setState({ stepBack: step }),
  };

  return {
    store,
    media,
    stepBack,
    getItem: queue.getItem,
    getRevision: queue.getRevision,
    needsSave,
    isUnsaved,
    saveFields,
    subscribe,
    async keepOwn() {
      await choice.keepOwn();
      if (!isUnsaved() && !isPublished(queue.getItem())) afterConflict?.();
      afterConflict = undefined;
    },
    viewNewer() {
      afterConflict = undefined;
      return choice.viewNewer();
    },
    cancelConflict() {
      afterConflict = undefined;
      choice.cancelConflict();
    },
    /** If a save has met a conflict, `action` runs once the user has chosen his own version and it is saved. */
    onceOwnIsKept(action: () => void) {
      if (store.getState().edit.conflict) afterConflict = action;
    },
    isIdle: queue.isIdle,
    untilIdle: queue.untilIdle,
    isOpen,

    /** Returns the function for closing. Queued writes go on after it; a failed one is told and kept on the device. */
    open(opened: GarageWriter) {
      writer = opened;
      editors += 1;
      return () => {
        editors -= 1;
        if (autosave.isDiscarded()) post.discardEdits();
        void autosave.flush();
      };
    },

    /** Brings back the edits that an earlier start of the app has left on the device. */
    async restore() {
      const kept = await readDraft(draftStore, item.id);
      if (!kept || !isUnsavedEdits(kept)) return;
      autosave.markRestored(kept);
      const isUnfinished = post.restore(kept);
      const { stored } = store.getState().edit;
      if (isPublished(stored)) await choice.switchToNewer(stored);
      else if (isUnfinished && !kept.isTold) toast.info('Несохранённые правки восстановлены');
    },

    /** The user has agreed to lose the unsaved edits if the editor closes now. */
    discard: autosave.discard,

    /** The text, if it differs from the stored one; else empty. */
    unsavedText() {
      const own = store.getState().draft.text.read();
      return own === getEditorText(store.getState().edit.stored) ? '' : own;
    },

    /** The story's settings have no button for saving, so they are saved with a debounce. */
    changeStory(story: StoryDraft) {
      store.getState().draft.change({ story });
      clearTimeout(storyTimer);
      storyTimer = setTimeout(saveFields, STORY_DEBOUNCE_MS);
    },

    /** Takes in the post as fetched from the service or shown in a list. */
    receive,

    /** Takes in the post after a write that the user made outside the session, so that it is no conflict. */
    acknowledge: queue.acknowledge,

    /** For options, which are saved at once. A failed one is retried with the next save. */
    change: (patch: GarageUpdate) => queue.write(patch, 'edit'),

    /** For changes that make sense only now, such as a move to another community. */
    changeWithoutRetry: (patch: GarageUpdate) => queue.write(patch, 'action'),

    sendNow: () => publish('sendNow', { status: 'sent', scheduled_at: utcNow() }),

    retry: () => publish('retry', { status: 'scheduled' }),

    /**
     * The "save" button. True when all edits are on the service. If the user may no longer schedule posts
     * (`maySchedule`), the time is left out, and he is told, so that it doesn't keep the text from being saved.
     */
    async save(maySchedule = true): Promise<boolean> {
      const { edit, draft, isSaving, isResolvingConflict, isUploading } = store.getState();
      if (isSaving || isResolvingConflict || isUploading) return false;
      const flags = fitStoryTo(draft);
      const own = { ...draft.fieldChanges(), ...draft.postChanges() };
      const time = draft.timerChange();
      const changes: GarageUpdate = { ...edit.failed, ...own, ...flags, ...time };
      if (time && !maySchedule && changes.scheduled_at !== undefined) {
        delete changes.scheduled_at;
        toast.info(`Время не изменено. ${NO_SCHEDULING_TEXT}`, undefined, 6000);
      }
      const problem = time
        ? findTimeProblem(queue.getItem(), changes.scheduled_at)
        : INVALID_SCHEDULE_ERROR;
      if (problem) {
        toast.error(problem);
        return false;
      }
      store.setState({ isSaving: true });
      if (!isEmptyPatch(changes)) void queue.write(changes, 'edit');
      await queue.untilIdle();
      store.setState({ isSaving: false });
      const adProblem = store.getState().draft.adProblem();
      if (adProblem && isEmptyPatch(queue.getPending()))
        toast.error(`${adProblem}. Остальное сохранено`);
      if (hasShownError && !isUnsaved()) {
        hasShownError = false;
        toast.success('Правки сохранены');
      }
      return isOpen() && !isUnsaved() && !store.getState().isUploading;
    },
  };
}

/** Why the post can't go out at this moment. */
function findTimeProblem(item: GarageItem, moment: string | null | undefined) {
  if (!moment) return undefined;
  if (Date.parse(moment) <= serviceNow()) return PAST_SCHEDULE_ERROR;
  return endsBeforeStart(item, Date.parse(moment)) ? ENDS_BEFORE_START_TEXT : undefined;
}

const hadNoReply = (error: unknown) => isAxiosError(error) && !error.response;

const isStoryPatch = (patch: GarageUpdate) =>
  Object.keys(patch).every((name) => name.startsWith('story_'));
