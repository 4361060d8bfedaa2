import { isCancel } from 'axios';
import { createAutosaveTimer } from '@/core/session/autosaveTimer';
import { type DraftStore, putDraft, type StoredDraft } from './draftStore';

/** The editor that has written each draft last, by storage key and id. */
const lastEditors = new Map<string, symbol>();

/**
 * Autosaves the draft of one open editor on the device. `getDraft` returns the draft as it is now, or undefined
 * when nothing is unsaved: then the stored one is deleted.
 */
export function createAutosave(store: DraftStore, getDraft: () => StoredDraft | undefined) {
  /** The draft that is stored, or will be once `writing` has ended. */
  let written: { id: string; text: string } | undefined;
  let writing: Promise<unknown> = Promise.resolve();
  const editor = Symbol();
  /** The key in `lastEditors` of the draft whose last save has failed. */
  let failed: string | undefined;
  /** Without a text if nothing was unsaved yet, such as while a picture was being uploaded. */
  let discarded: { text?: string } | undefined;

  async function save(): Promise<unknown> {
    const draft = getDraft();
    const text = draft && JSON.stringify(draft);
    if (text === written?.text) return writing;
    const before = written;
    const key = `${store.key} ${(draft ?? before)?.id}`;
    // Tried again after this editor was closed: what has been typed into the next one is newer.
    if (key === failed && lastEditors.get(key) !== editor) return;
    lastEditors.set(key, editor);
    failed = undefined;
    const own = draft && { id: draft.id, text: text ?? '' };
    written = own;
    const steps = [
      ...(before && before.id !== draft?.id ? [putDraft(store, before.id, undefined)] : []),
      ...(draft ? [putDraft(store, draft.id, draft)] : []),
    ];
    writing = Promise.all(steps).catch((error) => {
      if (!isCancel(error)) failed = key;
      // The next save tries again, even if nothing has changed.
      if (own) own.text = '';
      else written ??= before && { ...before, text: '' };
      throw error;
    });
    return writing;
  }
  // Encryption takes its time.
  const { flush, saveSoon } = createAutosaveTimer(save, store.isSecret ? 1000 : undefined);

  const asText = () => JSON.stringify(getDraft());

  return {
    saveSoon,

    flush,

    /** Saves the draft and lets go of it: it stays on the device when this editor changes or closes. */
    async detach() {
      await flush();
      written = undefined;
    },

    /** Call it with a draft restored from the device, so that this one is updated or deleted. */
    markRestored(draft: StoredDraft) {
      written = { id: draft.id, text: '' };
    },

    /** Makes the next save store the draft as the newest one, even if it hasn't changed. */
    markNewest() {
      if (written) written = { ...written, text: '' };
    },

    /** False once another editor has written this draft. */
    isLatest: (id: string) => lastEditors.get(`${store.key} ${id}`) === editor,

    /** The user has agreed to lose what is unsaved now. */
    discard() {
      discarded = { text: asText() };
    },

    /** True until something changes after `discard`. */
    isDiscarded: () => discarded !== undefined && discarded.text === asText(),
  };
}
