import { createStore } from 'zustand/vanilla';
import { isSameCommunity } from '@/core/community/communityIds';
import { isUnfinished, type UnfinishedMedia } from '@/drafts/media/unfinishedMedia';
import { hasClearedText } from '@/drafts/stepBack';
import { isEmptyPatch } from '@/garage/data/writes/garagePatch';
import { type LeftBehind, stripGroupBoundAttachments } from '@/post/group/groupBoundAttachments';
import { omitAttachments } from '@/post/media/mediaState';
import type { GarageItem } from '@/records/posts/garage';
import type { PostAttachment } from '@/records/posts/postFields';
import { createEditQueue, type EditQueueOptions } from './createEditQueue';
import { createPostDraft, type PostDraft } from './createPostDraft';
import type { EditState } from './editState';
import type { UnsavedEdits } from './unsavedEdits';

type SessionState = {
  edit: EditState;
  draft: PostDraft;
  media: UnfinishedMedia;
  leftBehind: LeftBehind;
  stepBack: UnsavedEdits['stepBack'];
  /** The days of a series that is not created yet, as typed: "every Monday at 10". */
  series: string;
  seriesBefore: UnsavedEdits['seriesBefore'];
  /** React key of the editor: raised to mount it anew when its content was replaced from outside. */
  version: number;
  /** A save by the button is running, or the move to another community. */
  isSaving: boolean;
  /** The user has chosen a version in a conflict, and that is being carried out. */
  isResolvingConflict: boolean;
  isUploading: boolean;
  isDeleting: boolean;
};

/** What the user has attached since `base`, less what can't follow the post to another community. */
function findAdded(own: PostAttachment[], base: GarageItem, newer: GarageItem) {
  const added = omitAttachments(own, base.post_attachments, newer.post_attachments);
  const isMoved = !isSameCommunity(newer.target_group, base.target_group);
  return isMoved ? stripGroupBoundAttachments(added).kept : added;
}

export type EditedPost = ReturnType<typeof createEditedPost>;

/** The state of a post in its editor: draft, write queue, unfinished media, planned series. */
export function createEditedPost(item: GarageItem, options: EditQueueOptions) {
  const queue = createEditQueue(item, options);
  const store = createStore<SessionState>(() => ({
    edit: queue.store.getState(),
    draft: createPostDraft(item),
    media: { uploads: [] },
    leftBehind: [],
    stepBack: undefined,
    series: '',
    seriesBefore: null,
    version: 0,
    isSaving: false,
    isResolvingConflict: false,
    isUploading: false,
    isDeleting: false,
  }));
  queue.store.subscribe((edit) => {
    store.setState({ edit });
    store.getState().draft.mergeStored(queue.getItem());
  });

  /** Some edits are saved only by the button. */
  function needsSave(): boolean {
    const { edit, draft } = store.getState();
    return !isEmptyPatch(edit.failed) || !!edit.conflict || draft.isChanged();
  }

  return {
    queue,
    store,
    needsSave,

    /** Edits in the queue count, too. A running action doesn't: leaving the editor loses nothing of it. */
    isUnsaved: (): boolean =>
      store.getState().edit.writes.some(({ kind }) => kind !== 'action') || needsSave(),

    /** For autosave: what the service doesn't have yet, if anything. */
    unsavedEdits(): UnsavedEdits | undefined {
      const { draft, edit, media, series, ...more } = store.getState();
      const { seriesBefore, leftBehind, stepBack } = more;
      const changes = {
        ...queue.getPending(),
        ...draft.fieldChanges(),
        ...draft.postChanges(),
        // A half-typed time is not kept.
        ...draft.timerChange(),
      };
      const isOut = edit.stored.status === 'sent';
      const isPlanning = series.trim() !== '' && !isOut;
      const invalidFields = draft.unfinishedFields();
      const isEmpty = isEmptyPatch(changes) && isEmptyPatch(invalidFields);
      const isCleared = isEmpty && !isUnfinished(media) && !isPlanning;
      const hasText = draft.text.read() !== '';
      const canComeBack = leftBehind.length > 0 || (!hasText && hasClearedText(stepBack));
      if (isCleared && (isOut || !canComeBack)) return undefined;
      const typed = { changes, invalidFields, media, series, seriesBefore };
      return { id: item.id, base: edit.base, ...typed, leftBehind, stepBack, isCleared };
    },

    /** Replaces the post and the user's edits by another version. What he has attached stays, uploaded or not. */
    startFrom(newer: GarageItem) {
      const isSent = newer.status === 'sent';
      const { draft: before, edit } = store.getState();
      const draft = createPostDraft(newer);
      const added = findAdded(before.store.getState().attachments, edit.base, newer);
      if (!isSent) draft.change({ attachments: [...newer.post_attachments, ...added] });
      store.setState(({ version, media }) => ({
        draft,
        stepBack: undefined,
        media: isSent ? { uploads: [] } : media,
        version: version + 1,
      }));
      queue.replace(newer);
    },

    /** Drops all edits that are not being sent. */
    discardEdits() {
      queue.discardEdits();
      const draft = createPostDraft(queue.getItem());
      store.setState({ draft, media: { uploads: [] }, series: '', stepBack: undefined });
    },

    /** Brings back edits from the device; true when there is something to save. */
    restore({ base, changes, invalidFields, media, series, ...rest }: UnsavedEdits): boolean {
      queue.restore(base, changes);
      if (invalidFields) store.getState().draft.change(invalidFields);
      const hasMedia = isUnfinished(media);
      const { seriesBefore, leftBehind = [], stepBack } = rest;
      // The editors read these only when they mount.
      const more = hasMedia || stepBack ? 1 : 0;
      store.setState(({ version }) => ({
        ...{ media, series, seriesBefore, leftBehind, stepBack },
        version: version + more,
      }));
      return needsSave() || hasMedia;
    },

    /** Calls the listener on every change of the state, the draft and its text. */
    subscribe(listener: () => void) {
      let { draft } = store.getState();
      const subscribeToDraft = () =>
        [draft.store, draft.text].map((each) => each.subscribe(listener));
      let stops = subscribeToDraft();
      const stop = () => {
        for (const end of stops) end();
      };
      const stopStore = store.subscribe((state) => {
        if (state.draft !== draft) {
          stop();
          draft = state.draft;
          stops = subscribeToDraft();
        }
        listener();
      });
      return () => {
        stop();
        stopStore();
      };
    },
  };
}
