import { useEffect, useEffectEvent } from 'react';
import { logFailure } from '@/core/errors/localLog';
import { type createRecordForm, type Edits, isChanged } from '@/ui/form/createRecordForm';
import type { DraftKind } from './draftKinds';
import type { DraftUpload } from './media/unfinishedMedia';
import { tellRestored } from './tellRestored';
import { usePersistedForm } from './usePersistedForm';

export type EditsDraft<T> = {
  kind: DraftKind;
  /** The record's, when there are several of its kind. */
  id?: string;
  /** True once the record is loaded: the edits are merged into it. */
  isReady?: boolean;
  /** The files that the edits need. */
  getUploads?: (value: T) => DraftUpload[];
  onRestored?: (now: Edits<T>, stored: Edits<T>) => void;
  format?: EditsFormat<T>;
};

/** How the draft holds the edits, by default as they are. `write` is called on each key press. */
export type EditsFormat<T> = {
  write: (edits: Edits<T>) => unknown;
  read: (stored: unknown) => Edits<T> | undefined;
};

const plainFormat = {
  write: <T>({ value, bases, replaced }: Edits<T>) => ({ value, bases, replaced }),
  read: <T>(stored: unknown) => stored as Edits<T>,
};

/** Autosaves the unsaved edits of a `useRecordForm` as a draft, and merges them into the record when it is opened again. */
export function usePersistedRecordEdits<T extends object>(
  { store, restore }: ReturnType<typeof createRecordForm<T>>,
  {
    kind,
    id = '',
    isReady = true,
    getUploads = () => [],
    onRestored = (now) => isChanged(now) && tellRestored(),
    format = plainFormat,
  }: EditsDraft<T>,
) {
  const draft = usePersistedForm<object, { edits?: unknown }>(kind, id, () => ({}), {
    extra: ({ edits }) => ({ edits }),
    mustKeep: ({ edits }) => edits !== undefined,
    restoresQuietly: true,
  });
  const tell = useEffectEvent(onRestored);
  const listUploads = useEffectEvent(getUploads);

  useEffect(() => {
    if (!isReady || !draft) return;
    const { extra, media, flush } = draft;
    function save() {
      const edits = store.getState();
      extra.edits = isChanged(edits) ? format.write(edits) : undefined;
      media.save({ uploads: extra.edits ? listUploads(edits.value) : [] });
    }
    try {
      const edits = extra.edits ? format.read(extra.edits) : undefined;
      if (edits) {
        restore(edits);
        tell(store.getState(), edits);
      }
    } catch (error) {
      // Edits that are damaged must not keep the record from being opened.
      logFailure('Stored edits not restored:', error);
    }
    // If `restore` finds that the edits were saved already, they must be deleted now: later they would undo newer
    // changes of the record.
    save();
    const stop = store.subscribe(({ saving }, before) => {
      save();
      // At once before a save, in case the app is killed, and when the edits were saved or discarded.
      if (saving !== before.saving || !extra.edits) void flush();
    });
    return () => {
      // Listens on while a save is running, to delete the edits that it has saved.
      if (store.getState().saving === 'no') stop();
    };
  }, [isReady, draft, store, restore, format]);
}
