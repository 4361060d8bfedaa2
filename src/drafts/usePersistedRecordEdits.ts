import { useEffect, useEffectEvent, useState } from 'react';
import { createThrottledSave } from '@/core/session/throttledSaves';
import { type Edits, isChanged } from '@/ui/form/createRecordForm';
import type { RecordForm } from '@/ui/form/useRecordForm';
import { accountDraftStore } from './accountDraftStore';
import { tellRestored } from './tellRestored';
import type { UnsavedKind } from './unsavedKinds';
import { dropWork, keepWork, readWork, type UnsavedWork } from './unsavedWork';

/** Where the device keeps the unsaved edits of one record. */
export type EditsStorage<T> = {
  /** The same for every form of the record. */
  key: string;
  read: () => Promise<Edits<T> | undefined>;
  keep: (edits: Edits<T>) => Promise<unknown>;
  drop: () => Promise<unknown>;
  /** For one that is slow to write. */
  pauseMs?: number;
};

type Options<T> = {
  /** The record has been read: only then can edits be laid over it. */
  isReady?: boolean;
  onRestored?: (now: Edits<T>, kept: Edits<T>) => void;
};

/** The form that was opened last, by shelf. */
const latest = new Map<string, object>();

/**
 * The device keeps what a record's form holds unsaved, apart from the copy of what is stored, and lays it
 * over the record when that is opened again.
 */
export function usePersistedRecordEdits<T extends object>(
  { store, restore }: RecordForm<T>,
  openShelf: () => EditsStorage<T>,
  { isReady = true, onRestored = (now) => isChanged(now) && tellRestored() }: Options<T> = {},
) {
  const [shelf] = useState(openShelf);
  const tell = useEffectEvent(onRestored);

  useEffect(() => {
    if (!isReady) return;
    let isKept = false;
    let stop: (() => void) | undefined;
    let isOpen = true;
    const own = {};
    latest.set(shelf.key, own);
    const { flush: write, saveSoon } = createThrottledSave(async () => {
      // Left while it saved, and the record is open again: what is written there now must stay.
      if (!isOpen && latest.get(shelf.key) !== own) return;
      const edits = store.getState();
      const wasKept = isKept;
      isKept = isChanged(edits);
      if (isKept) await shelf.keep(edits);
      else if (wasKept) await shelf.drop();
    }, shelf.pauseMs);

    async function open() {
      const kept = await shelf.read().catch((error: Error) => {
        console.warn('Kept edits not read:', error.message);
      });
      if (!isOpen) return;
      if (kept) {
        isKept = true;
        restore(kept);
        tell(store.getState(), kept);
      }
      // A save whose reply the app didn't live to see: at a later start it would undo newer changes.
      saveSoon();
      stop = store.subscribe((edits, before) => {
        saveSoon();
        // Before a save that may get lost; and what has been saved or given up must not come back.
        if (edits.saving !== before.saving || !isChanged(edits)) void write();
      });
    }
    void open();

    return () => {
      if (stop) void write();
      isOpen = false;
      // The end of a save under way is still to be noted: else what it has saved would stay kept.
      if (store.getState().saving === 'no') stop?.();
    };
  }, [isReady, shelf, store, restore]);
}

/** Beside the account's other unsaved work; not for keys and passwords. */
export function createEditsStorage<T>(kind: UnsavedKind, id: string): EditsStorage<T> {
  type Kept = UnsavedWork & { edits?: Edits<T> };
  const place = accountDraftStore(kind);
  return {
    key: `${place.key} ${id}`,
    read: async () => ((await readWork(place)) as Kept[]).find((work) => work.id === id)?.edits,
    keep({ value, bases }) {
      const work: Kept = { id, media: { uploads: [] }, edits: { value, bases } };
      return keepWork(place, work);
    },
    drop: () => dropWork(place, id),
  };
}
