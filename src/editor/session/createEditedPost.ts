import { createStore } from 'zustand/vanilla';
import { isUnfinished, type UnfinishedMedia } from '@/drafts/media/unfinishedMedia';
import { isEmptyPatch } from '@/garage/data/writes/garagePatch';
import type { GarageItem } from '@/records/posts/garage';
import { createPostDraft, type PostDraft, TimerError } from './createPostDraft';
import { createPostWriter, type WriterOptions } from './createPostWriter';
import type { EditState } from './editState';
import type { UnsavedEdits } from './unsavedEdits';

type SessionState = {
  edit: EditState;
  draft: PostDraft;
  media: UnfinishedMedia;
  /** The days of a series that is still to be made, in the user's words. */
  series: string;
  seriesBefore: UnsavedEdits['seriesBefore'];
  /** One more whenever the editor has to begin anew with what the session holds now. */
  version: number;
  /** The explicit save runs. */
  isSaving: boolean;
  /** A choice about a conflict is being carried out. */
  isSettling: boolean;
  isUploading: boolean;
  isDeleting: boolean;
};

export type EditedPost = ReturnType<typeof createEditedPost>;

/** A post as it stands between the user and the service: what is typed, on its way, refused, stored. */
export function createEditedPost(item: GarageItem, options: WriterOptions) {
  const writer = createPostWriter(item, options);
  const store = createStore<SessionState>(() => ({
    edit: writer.store.getState(),
    draft: createPostDraft(item),
    media: { uploads: [] },
    series: '',
    seriesBefore: null,
    version: 0,
    isSaving: false,
    isSettling: false,
    isUploading: false,
    isDeleting: false,
  }));
  writer.store.subscribe((edit) => {
    store.setState({ edit });
    store.getState().draft.follow(writer.getItem());
  });

  /** Something waits for the user's own save. */
  function needsSave(): boolean {
    const { edit, draft } = store.getState();
    return !isEmptyPatch(edit.failed) || !!edit.conflict || draft.isChanged();
  }

  return {
    writer,
    store,
    needsSave,

    /** A post that is being sent holds nothing that could get lost by leaving it. */
    isUnsaved: (): boolean =>
      store.getState().edit.writes.some(({ kind }) => kind !== 'action') || needsSave(),

    /** What the device has to keep; nothing when the service has it all. */
    unsavedEdits(): UnsavedEdits | undefined {
      const { draft, media, series, seriesBefore, edit } = store.getState();
      const changes = { ...writer.getPending(), ...draft.fieldChanges(), ...draft.postChanges() };
      try {
        Object.assign(changes, draft.timerChange());
      } catch (error) {
        // As far as it is typed, it is no time yet.
        if (!(error instanceof TimerError)) throw error;
      }
      const isPlanning = series.trim() !== '' && edit.stored.status !== 'sent';
      if (isEmptyPatch(changes) && !isUnfinished(media) && !isPlanning) return undefined;
      return { id: item.id, base: edit.base, changes, media, series, seriesBefore };
    },

    /** Goes on from another version, without the user's edits. */
    startFrom(newer: GarageItem) {
      store.setState(({ version, media }) => ({
        draft: createPostDraft(newer),
        media: newer.status === 'sent' ? { uploads: [] } : media,
        version: version + 1,
      }));
      writer.replace(newer);
    },

    /** The user has given up what is not on its way. */
    drop() {
      writer.drop();
      const draft = createPostDraft(writer.getItem());
      store.setState({ draft, media: { uploads: [] }, series: '' });
    },

    /** Takes over what an earlier run of the app has left; true when there is something to save. */
    restore({ base, changes, media, series, seriesBefore }: UnsavedEdits): boolean {
      writer.restore(base, changes);
      const hasMedia = isUnfinished(media);
      // Only an editor that begins anew looks for them.
      const more = hasMedia ? 1 : 0;
      store.setState(({ version }) => ({
        ...{ media, series, seriesBefore },
        version: version + more,
      }));
      return needsSave() || hasMedia;
    },

    /** Hears of everything that can change `needsSave`. */
    subscribe(listener: () => void) {
      let { draft } = store.getState();
      const follow = () => [draft.store, draft.text].map((each) => each.subscribe(listener));
      let stops = follow();
      const stop = () => {
        for (const end of stops) end();
      };
      const stopStore = store.subscribe((state) => {
        if (state.draft !== draft) {
          stop();
          draft = state.draft;
          stops = follow();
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
