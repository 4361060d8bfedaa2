import { useEffect, useEffectEvent, useState } from 'react';
import { createAutosaveTimer } from '@/core/session/autosaveTimer';
import { type Edits, isChanged } from '@/ui/form/createRecordForm';
import type { RecordForm } from '@/ui/form/useRecordForm';
import type { DraftKind } from './draftKinds';
import {
  accountDraftStore,
  deleteDraft,
  readDraft,
  type StoredDraft,
  storeDraft,
} from './draftStore';
import type { DraftUpload } from './media/unfinishedMedia';
import { tellRestored } from './tellRestored';

/** Stores the unsaved edits of one record on the device. */
export type EditsStorage<T> = {
  /** The same for every form of the record. */
  key: string;
  read: () => Promise<Edits<T> | undefined>;
  save: (edits: Edits<T>) => Promise<unknown>;
  delete: () => Promise<unknown>;
  /** The interval of the throttle, for a slow storage. */
  pauseMs?: number;
};

type Options<T> = {
  /** True once the record is loaded: the edits are merged into it. */
  isReady?: boolean;
  onRestored?: (now: Edits<T>, stored: Edits<T>) => void;
};

/** The form that was opened last, by the key of its storage. */
const latestForms = new Map<string, object>();

/**
 * Autosaves the unsaved edits of a `useRecordForm` on the device, and merges them into the record when it is opened
 * again.
 */
export function usePersistedRecordEdits<T extends object>(
  { store, restore }: RecordForm<T>,
  openStorage: () => EditsStorage<T>,
  { isReady = true, onRestored = (now) => isChanged(now) && tellRestored() }: Options<T> = {},
) {
  const [storage] = useState(openStorage);
  const tell = useEffectEvent(onRestored);

  useEffect(() => {
    if (!isReady) return;
    let isStored = false;
    let stop: (() => void) | undefined;
    let isOpen = true;
    const own = {};
    latestForms.set(storage.key, own);
    const { flush, saveSoon } = createAutosaveTimer(async () => {
      // Closed during a save, and the record is open again: its new form writes the storage now.
      if (!isOpen && latestForms.get(storage.key) !== own) return;
      const edits = store.getState();
      const wasStored = isStored;
      isStored = isChanged(edits);
      if (isStored) await storage.save(edits);
      else if (wasStored) await storage.delete();
    }, storage.pauseMs);

    async function open() {
      const stored = await storage.read().catch((error: Error) => {
        console.warn('Stored edits not read:', error.message);
      });
      if (!isOpen) return;
      if (stored) {
        isStored = true;
        restore(stored);
        tell(store.getState(), stored);
      }
      // If `restore` finds that the edits were saved already, they must be deleted now: later they would undo newer
      // changes of the record.
      saveSoon();
      stop = store.subscribe((edits, before) => {
        saveSoon();
        // At once before a save, in case the app is killed, and when the edits were saved or discarded.
        if (edits.saving !== before.saving || !isChanged(edits)) void flush();
      });
    }
    void open();

    return () => {
      if (stop) void flush();
      isOpen = false;
      // Listens on while a save is running, to delete the edits that it has saved.
      if (store.getState().saving === 'no') stop?.();
    };
  }, [isReady, storage, store, restore]);
}

/**
 * Stores the edits unencrypted, like other drafts. For keys and passwords use `createSecureEditsStorage`. `getUploads`
 * returns the files that the edits need.
 */
export function createEditsStorage<T>(
  kind: DraftKind,
  id: string,
  getUploads: (value: T) => DraftUpload[] = () => [],
): EditsStorage<T> {
  type EditsDraft = StoredDraft & { edits?: Edits<T> };
  const store = accountDraftStore(kind);
  return {
    key: `${store.key} ${id}`,
    read: async () => ((await readDraft(store, id)) as EditsDraft | undefined)?.edits,
    save({ value, bases }) {
      const draft: EditsDraft = {
        id,
        media: { uploads: getUploads(value) },
        edits: { value, bases },
      };
      return storeDraft(store, draft);
    },
    delete: () => deleteDraft(store, id),
  };
}
