import { createStore } from 'zustand/vanilla';
import { getChangedFields } from '@/core/getChangedFields';
import { isDeepEqual } from '@/core/isDeepEqual';
import { createAutosave } from './createAutosave';
import type { DraftStore, StoredDraft } from './draftStore';
import { isUnfinished, type MediaDraft, type UnfinishedMedia } from './media/unfinishedMedia';
import { hasClearedText, type StepBack, type UndoStep } from './stepBack';

/** The draft of a form: its fields, or only the changed ones, and what `extra` adds. */
export type FormDraft<Fields, Extra> = StoredDraft & {
  fields?: Partial<Fields>;
  /** The changed fields as the user had seen them before. */
  before?: Partial<Fields>;
  stepBack?: UndoStep;
} & Partial<Extra>;

export type FormOptions<Fields, Extra> = {
  /** What else the draft holds, such as requests without a reply. Gets the restored values. */
  extra?: (stored: Partial<Extra>) => Extra;
  /** Stores unchanged fields too, so that they don't follow later changes of the record. */
  savesAllFields?: boolean;
  /** Keeps the draft even though the user has discarded it, because `extra` is still needed. */
  mustKeep?: (extra: Extra) => boolean;
  /** Shows no notice when the draft is restored, where the form is small enough to see that it is filled in. */
  restoresQuietly?: boolean;
  /** Checks whether a save took effect although the app was killed before its reply: then the draft is deleted. */
  wasSaved?: (stored: FormDraft<Fields, Extra>) => Promise<unknown>;
};

export type PersistedForm<Fields extends object, Extra extends object = object> = ReturnType<
  typeof createPersistedForm<Fields, Extra>
>;

/** The fields of an open editor, autosaved as a draft until they are saved or discarded. */
export function createPersistedForm<Fields extends object, Extra extends object = object>(
  draftStore: DraftStore,
  id: string,
  start: Fields,
  stored: FormDraft<Fields, Extra> | undefined,
  { extra: getExtra, savesAllFields = false, mustKeep }: FormOptions<Fields, Extra> = {},
) {
  const store = createStore<Fields>(() => ({
    ...start,
    ...(stored && pickKnownFields(stored, start)),
  }));
  const extra = getExtra?.(stored ?? {}) ?? ({} as Extra);
  let media: UnfinishedMedia = stored?.media ?? { uploads: [] };
  let stepBack = stored?.stepBack;
  let saved = start;
  // A save may have arrived although the app was killed: then the record is already as the user wrote it.
  const restored = getChangedFields(store.getState(), start);
  let before: Fields = { ...start, ...pickKnownFields({ fields: stored?.before }, restored) };
  let isOver = false;
  let isTouched = false;

  const hasUnsent = () => !isDeepEqual(store.getState(), saved) || isUnfinished(media);

  const autosave = createAutosave(draftStore, (): FormDraft<Fields, Extra> | undefined => {
    if (!mustKeep?.(extra) && (isOver || !hasUnsent())) {
      if (isOver || !hasClearedText(stepBack)) return undefined;
      // Nothing else: the record may be another one by the time it is opened again.
      return { id, media, stepBack, isCleared: true } as FormDraft<Fields, Extra>;
    }
    const fields = store.getState();
    if (savesAllFields) return { id, media, stepBack, fields, ...extra };
    const changed = getChangedFields(fields, saved);
    return {
      id,
      media,
      stepBack,
      fields: changed,
      before: pickKnownFields({ fields: before }, changed),
      ...extra,
    };
  });
  if (stored) autosave.markRestored(stored);
  const saveSoon = () => {
    isTouched = true;
    autosave.saveSoon();
  };
  store.subscribe(saveSoon);

  const mediaDraft: MediaDraft = {
    read: () => media,
    save(next) {
      media = next;
      saveSoon();
    },
    flush: autosave.flush,
  };

  const stepBackDraft: StepBack = {
    read: () => stepBack,
    save(next) {
      stepBack = next;
      saveSoon();
    },
  };

  return {
    store,
    start,
    /** What the user's changes are based on: the record as it was when he began them, perhaps before a restart. */
    getBefore: () => before,
    change: (changes: Partial<Fields>) => store.setState(changes),
    hasUnsent,
    /** Whether anything was changed since the form was opened. */
    isTouched: () => isTouched,
    /** For the `MediaEditor` of the form. */
    media: mediaDraft,
    /** For the `DraftEditor` of the form. */
    stepBack: stepBackDraft,
    extra,

    /** Stores the draft now, in case the app is killed. */
    flush: autosave.flush,

    /** After a save of these fields, when the editor stays open. */
    markSaved(fields: Fields) {
      saved = fields;
      before = fields;
      stepBack = undefined;
      return autosave.flush();
    },

    /** After a save, when the editor closes: deletes the draft. */
    finish() {
      isOver = true;
      return autosave.flush();
    },

    /** The user has agreed to lose his changes: unless he changes more, `close` deletes the draft. */
    discard: autosave.discard,

    close() {
      isOver ||= autosave.isDiscarded();
      void autosave.flush();
    },
  };
}

/** The stored fields, without those that this version of the app doesn't have. */
function pickKnownFields<Fields extends object>(
  stored: Pick<FormDraft<Fields, object>, 'fields'>,
  start: Partial<Fields>,
) {
  const fields: Partial<Fields> = stored.fields ?? {};
  const names = (Object.keys(start) as (keyof Fields)[]).filter((name) => name in fields);
  return Object.fromEntries(names.map((name) => [name, fields[name]])) as Partial<Fields>;
}
