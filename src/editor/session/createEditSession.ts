import { isAxiosError, isCancel } from 'axios';
import { extractErrorMessage, garageConflict } from '@/core/errors/errorTexts';
import { toast } from '@/core/toast';
import { copyTextOfDeletedRecord } from '@/drafts/copyTextOfDeletedRecord';
import { createAutosave } from '@/drafts/createAutosave';
import type { MediaKeeping } from '@/drafts/media/unfinishedMedia';
import { type DraftStore, readWork } from '@/drafts/unsavedWork';
import { isEmptyPatch } from '@/garage/data/writes/garagePatch';
import { ITEM_CHANGED_TEXT } from '@/garage/data/writes/tellWriteError';
import { fitStory, type StoryDraft } from '@/post/story/storyDraft';
import type { StoryFlags } from '@/post/story/storyTarget';
import type { GarageItem, GarageUpdate } from '@/records/posts/garage';
import { PAST_SCHEDULE_ERROR } from '@/ui/format/scheduleDates';
import { createConflictChoice, isOut } from './createConflictChoice';
import { createEditedPost } from './createEditedPost';
import { type PostDraft, TimerError, textOf } from './createPostDraft';
import { isUnsavedEdits } from './unsavedEdits';

/** How the post is written and read where the editor is open. */
export type EditHost = {
  save: (patch: GarageUpdate, revision: number) => Promise<GarageItem | undefined>;
  readFresh: () => Promise<GarageItem | undefined>;
};

export type EditSession = ReturnType<typeof createEditSession>;

/** A change is saved so long after the last one. */
const STORY_PAUSE_MS = 500;

type Send = (revision: number) => Promise<GarageItem | undefined>;

/**
 * The editing of one post: what is typed, what is on its way, and what waits for the next save. All
 * that the service does not have yet is kept at `place`; a save goes on after the editor has closed.
 */
export function createEditSession(item: GarageItem, place: DraftStore) {
  let host: EditHost | undefined;
  /** Editors that show the post: another tab can have one too. */
  let editors = 0;
  const isOpen = () => editors > 0;
  const readFresh = async () => host?.readFresh();
  const post = createEditedPost(item, {
    readFresh,
    onConflict: (newer) => choice.meetNewer(newer),
    onFailure: tellFailure,
  });
  const { store, writer, needsSave, isUnsaved, subscribe } = post;
  const keeper = createAutosave(place, post.unsavedEdits);
  subscribe(keeper.touch);

  const save =
    (patch: GarageUpdate): Send =>
    async (revision) =>
      host?.save(patch, revision);

  const choice = createConflictChoice(post, {
    readFresh,
    save,
    isOpen,
    leaveBehind: keeper.leaveBehind,
  });

  /** What was told last is that edits are not saved. */
  let isFailureTold = false;

  function tellFailure(error: unknown, isUnknown: boolean) {
    isFailureTold = true;
    if (garageConflict(error)) {
      toast.info(ITEM_CHANGED_TEXT);
      void reload();
    } else if (isGone(error)) {
      const own = isUnsaved() ? store.getState().draft.text.read() : '';
      void copyTextOfDeletedRecord(own.trim() ? 'Запись удалили' : extractErrorMessage(error), own);
    } else if (isUnknown) {
      toast.error('Нет связи — неизвестно, сохранились ли правки. Они остались в редакторе');
    } else {
      toast.error(
        hadNoReply(error) ? 'Не удалось сохранить правки — нет связи' : extractErrorMessage(error),
      );
    }
  }

  function receive(newer: GarageItem) {
    const isNewlyOut = isOut(newer) && !isOut(store.getState().edit.stored);
    // A published post must not be shown with words that it went out without.
    if (isNewlyOut && isUnsaved() && writer.isIdle()) void choice.showInstead(newer);
    else writer.receive(newer, !isUnsaved());
  }

  /** After an action that was refused, the user decides anew by what stands on the service. */
  async function reload() {
    const fresh = await readFresh().catch(() => undefined);
    if (fresh) receive(fresh);
  }

  /** Saves the short fields, whose editing has no end of its own on a phone. */
  function saveFields() {
    clearTimeout(storyTimer);
    const changes = store.getState().draft.fieldChanges();
    if (!isEmptyPatch(changes)) void writer.write(changes, 'edit', save(changes));
  }

  /** A story can't show a photo that the post no longer has. */
  function fitStoryTo(draft: PostDraft): Partial<StoryFlags> {
    const { attachments, story } = draft.store.getState();
    const item = writer.getItem();
    if (attachments === item.post_attachments) return {};
    const { changes, notice } = fitStory({ ...item, ...story }, { attachments, isAd: item.is_ad });
    const { story_photo_url, ...flags } = changes;
    if (story_photo_url === null) draft.change({ story: { ...story, story_photo_url } });
    if (notice) toast.info(notice);
    return flags;
  }

  let storyTimer: ReturnType<typeof setTimeout> | undefined;

  const media: MediaKeeping = {
    // Another tab that shows the post already sends what is unfinished.
    read: () => (editors > 1 ? { uploads: [] } : store.getState().media),
    keep: (unfinished) => store.setState({ media: unfinished }),
    flush: keeper.flush,
  };

  return {
    store,
    media,
    getItem: writer.getItem,
    getRevision: writer.getRevision,
    needsSave,
    isUnsaved,
    saveFields,
    subscribe,
    keepOwn: choice.keepOwn,
    viewNewer: choice.viewNewer,
    cancelConflict: choice.cancelConflict,
    isIdle: writer.isIdle,
    untilIdle: writer.untilIdle,
    isOpen,

    /** Returns the closing. What is on its way then goes on; what fails is told, and kept. */
    open(opened: EditHost) {
      host = opened;
      editors += 1;
      return () => {
        editors -= 1;
        if (keeper.isDiscarded()) post.drop();
        void keeper.flush();
      };
    },

    /** Goes on with the edits that an earlier run of the app has left. */
    async restore() {
      const kept = (await readWork(place)).find(({ id }) => id === item.id);
      if (!kept || !isUnsavedEdits(kept)) return;
      keeper.restored(kept);
      const isUnfinished = post.restore(kept);
      const { stored } = store.getState().edit;
      if (isOut(stored)) await choice.showInstead(stored);
      else if (isUnfinished && !kept.isTold) toast.info('Несохранённые правки восстановлены');
    },

    /** Writes what is unsaved to the device now: the app may end at any moment. */
    flush: keeper.flush,

    /** The user has agreed to lose what is unsaved, should the editor close now. */
    discard: keeper.discard,

    /** What the user has written and the service does not have; else nothing. */
    unsavedText() {
      const own = store.getState().draft.text.read();
      return own === textOf(store.getState().edit.stored) ? '' : own;
    },

    /** The story's settings have no button of their own: they are saved in the first pause. */
    changeStory(story: StoryDraft) {
      store.getState().draft.change({ story });
      clearTimeout(storyTimer);
      storyTimer = setTimeout(saveFields, STORY_PAUSE_MS);
    },

    /** The post as it came from the service or from a list. */
    receive,

    /** The post as a write of the user's made outside the session has left it. */
    acknowledge: writer.acknowledge,

    /** An option: saved at once. */
    change: (patch: GarageUpdate) => writer.write(patch, 'edit', save(patch)),

    /** A change that makes sense only now, like a move to another community. */
    changeOnce: (patch: GarageUpdate) => writer.write(patch, 'action', save(patch)),

    /** Sends or retries the post; `expected` is what it will look like. The caller tells failures. */
    act(expected: GarageUpdate, send: Send) {
      return writer.write(expected, 'action', (revision) =>
        send(revision).catch(async (error) => {
          if (!isCancel(error)) await reload();
          return undefined;
        }),
      );
    },

    /**
     * The user's own save. True when everything he has done is on the service. A time that he may no
     * longer set stays behind, rather than keep the text from being saved.
     */
    async save(maySchedule = true): Promise<boolean> {
      const { edit, draft, isSaving, isSettling, isUploading } = store.getState();
      if (isSaving || isSettling || isUploading) return false;
      const flags = fitStoryTo(draft);
      const own = { ...draft.fieldChanges(), ...draft.postChanges() };
      const changes: GarageUpdate = { ...edit.failed, ...own, ...flags };
      try {
        Object.assign(changes, draft.timerChange());
        if (!maySchedule) delete changes.scheduled_at;
        const { scheduled_at: moment } = changes;
        if (moment && Date.parse(moment) <= Date.now()) throw new TimerError(PAST_SCHEDULE_ERROR);
      } catch (error) {
        if (!(error instanceof TimerError)) throw error;
        toast.error(error.message);
        return false;
      }
      store.setState({ isSaving: true });
      if (!isEmptyPatch(changes)) void writer.write(changes, 'edit', save(changes));
      await writer.untilIdle();
      store.setState({ isSaving: false });
      if (isFailureTold && !isUnsaved()) {
        isFailureTold = false;
        toast.success('Правки сохранены');
      }
      return isOpen() && !isUnsaved() && !store.getState().isUploading;
    },
  };
}

const hadNoReply = (error: unknown) => isAxiosError(error) && !error.response;

const isGone = (error: unknown) => isAxiosError(error) && error.response?.status === 404;
