import { loadKeptUploads } from '@/post/media/keptUploads';
import { hasContent } from './composerDraft';
import {
  type CreativityDraftBackup,
  clearDraftBackup,
  type DraftPlace,
  saveDraftBackup,
} from './draftBackups';

/** A crash costs no more than the typing of this time. */
const WRITE_DELAY_MS = 1500;

type Backup = Omit<CreativityDraftBackup, 'savedAt'>;
type Moment = { backup: Backup; isUploading: boolean };

/** Keeps the device's copy of one open draft up to date, for as long as it holds unsaved work. */
export function createDraftKeeper(place: DraftPlace, read: () => Moment) {
  let timer: ReturnType<typeof setTimeout> | undefined;
  /** The draft at the last moment when nothing in it was unsaved. */
  let settled: string | null = JSON.stringify(read().backup);
  let written = settled;

  function stopTimer() {
    clearTimeout(timer);
    timer = undefined;
  }

  async function write() {
    stopTimer();
    const { backup, isUploading } = read();
    const now = JSON.stringify(backup);
    if (now === written && !isUploading) return;
    written = now;
    const { text, creationDraftId: id } = backup;
    const isUnsaved = now !== settled && hasContent(text, backup);
    if (isUnsaved || isUploading || (await loadKeptUploads(id)).length > 0) {
      await saveDraftBackup(backup, place);
    } else {
      await clearDraftBackup(id, place);
    }
  }

  return {
    /** Something in the draft has changed. */
    touch() {
      timer ??= setTimeout(() => void write(), WRITE_DELAY_MS);
    },

    write,

    /** The draft has just come from the device, unsaved. */
    restored() {
      written = JSON.stringify(read().backup);
      settled = null;
    },

    /** As the draft stands now, nothing in it is unsaved. */
    async settle() {
      stopTimer();
      const { backup } = read();
      settled = JSON.stringify(backup);
      written = settled;
      await clearDraftBackup(backup.creationDraftId, place);
    },
  };
}
