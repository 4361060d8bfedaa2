import { createThrottledSave } from '@/core/session/throttledSaves';
import { type DraftStore, dropWork, keepWork, type UnsavedWork } from './unsavedWork';

/**
 * Keeps the device's copy of one open editor's work up to date. `read` gives the work as it is now, or
 * nothing when nothing is unsaved.
 */
export function createAutosave(place: DraftStore, read: () => UnsavedWork | undefined) {
  /** What the device holds, or will once `writing` has ended. */
  let written: { id: string; text: string } | undefined;
  let writing = Promise.resolve();
  let discardedText: string | undefined;

  const { flush, saveSoon } = createThrottledSave(() => {
    const work = read();
    const text = work && JSON.stringify(work);
    if (text === written?.text) return writing;
    const before = written;
    written = work && { id: work.id, text: text ?? '' };
    const steps = [
      ...(before && before.id !== work?.id ? [dropWork(place, before.id)] : []),
      ...(work ? [keepWork(place, work)] : []),
    ];
    writing = Promise.all(steps).then(() => {});
    return writing;
  });

  const asText = () => JSON.stringify(read());

  return {
    /** Something has changed. */
    saveSoon,

    /** Brings the device up to date now; resolves when it is. */
    flush,

    /** What the device holds by now stays there, whatever becomes of the work here. */
    async leaveBehind() {
      await flush();
      written = undefined;
    },

    /** The work has just come from the device. */
    restored(work: UnsavedWork) {
      written = { id: work.id, text: '' };
    },

    /** The next write makes it the newest of the works that wait, though nothing in it has changed. */
    putFirst() {
      if (written) written = { ...written, text: '' };
    },

    /** The user has agreed to lose the work as it is now, should the editor close. */
    discard() {
      discardedText = asText();
    },

    /** He has, and has changed nothing since. */
    isDiscarded: () => discardedText !== undefined && discardedText === asText(),
  };
}
