import { createStore } from 'zustand/vanilla';
import { getChangedFields } from '@/core/getChangedFields';
import { isDeepEqual } from '@/core/isDeepEqual';
import { createAutosave } from './createAutosave';
import { isUnfinished, type MediaKeeping, type UnfinishedMedia } from './media/unfinishedMedia';
import type { DraftStore, UnsavedWork } from './unsavedWork';

/** A form as the device keeps it. */
export type PersistedWork<Fields, More> = UnsavedWork & {
  fields?: Partial<Fields>;
} & Partial<More>;

export type FormOptions<Fields, More> = {
  /** What is kept beside the fields, such as attempts to save them; `kept` is what the device still has. */
  more?: (kept: Partial<More>) => More;
  /** What nobody changed is kept too, and doesn't follow the record when that is opened again. */
  keepsAll?: boolean;
  /** The device keeps the work for the sake of these, though the user has given it up. */
  isHeld?: (more: More) => boolean;
  /** Looks whether a save has arrived that the app didn't live to see end. */
  isSaved?: (kept: PersistedWork<Fields, More>) => Promise<unknown>;
};

export type PersistedForm<Fields extends object, More extends object = object> = ReturnType<
  typeof createPersistedForm<Fields, More>
>;

/** The fields of one open editor. The device keeps what was changed until it is saved or given up. */
export function createPersistedForm<Fields extends object, More extends object = object>(
  place: DraftStore,
  id: string,
  start: Fields,
  kept: PersistedWork<Fields, More> | undefined,
  { more: moreOf, keepsAll = false, isHeld }: FormOptions<Fields, More> = {},
) {
  const store = createStore<Fields>(() => ({ ...start, ...(kept && fieldsOf(kept, start)) }));
  const more = moreOf?.(kept ?? {}) ?? ({} as More);
  let media: UnfinishedMedia = kept?.media ?? { uploads: [] };
  let saved = start;
  let isOver = false;

  const isChanged = () => !isDeepEqual(store.getState(), saved) || isUnfinished(media);

  const autosave = createAutosave(place, (): PersistedWork<Fields, More> | undefined => {
    if (!isHeld?.(more) && (isOver || !isChanged())) return undefined;
    const fields = store.getState();
    return { id, media, fields: keepsAll ? fields : getChangedFields(fields, saved), ...more };
  });
  if (kept) autosave.restored(kept);
  store.subscribe(autosave.saveSoon);

  const keeping: MediaKeeping = {
    read: () => media,
    keep(next) {
      media = next;
      autosave.saveSoon();
    },
    flush: autosave.flush,
  };

  return {
    store,
    start,
    change: (changes: Partial<Fields>) => store.setState(changes),
    isChanged,
    /** For the `MediaEditor` of the form. */
    media: keeping,
    more,

    /** Brings the device up to date now: the app may end at any moment after. */
    flush: autosave.flush,

    /** These are saved, and the editor stays open. */
    markSaved(fields: Fields) {
      saved = fields;
      return autosave.flush();
    },

    /** All is saved, and the editor closes. */
    finish() {
      isOver = true;
      return autosave.flush();
    },

    /** The user has agreed to lose what is unsaved, should the editor close now. */
    discard: autosave.discard,

    close() {
      isOver ||= autosave.isDiscarded();
      void autosave.flush();
    },
  };
}

/** As far as this version of the app knows them; own buttons were once kept without a frame. */
function fieldsOf<Fields extends object>(kept: PersistedWork<Fields, object>, start: Fields) {
  const fields = (kept.fields ?? kept) as Partial<Fields>;
  const names = (Object.keys(start) as (keyof Fields)[]).filter((name) => name in fields);
  return Object.fromEntries(names.map((name) => [name, fields[name]])) as Partial<Fields>;
}
