import type { QueryClient } from '@tanstack/react-query';
import { isCancel } from 'axios';
import { createStore } from 'zustand';
import { type Attempts, findCreated, restoreAttempts } from '@/core/api/createIdempotently';
import { clientErrorStatus } from '@/core/api/writeOutcome';
import { tellError } from '@/core/errors/tellError';
import { toast } from '@/core/toast';
import { createAutosave } from '@/drafts/createAutosave';
import { type DraftStore, readDrafts, type StoredDraft } from '@/drafts/draftStore';
import { hapticMedium } from '@/platform/haptics';
import type { Note } from '@/records/notes';
import {
  createNote,
  findNote,
  type NoteBody,
  NoteChangedError,
  noteCreateConfig,
  updateNote,
} from './notes';

/** The unsaved text of one note. */
type Draft = {
  text: string;
  /** Id of the stored note that is being edited; missing for a new note. */
  noteId?: string;
  /** The stored text when the edit began. */
  before?: string;
  /** The attempts to create a new note, so that a retry creates no second one. */
  attempts?: Attempts<NoteBody>;
  /** Number of the save that has sent this text; missing once the user has changed it. */
  save?: number;
};

type State = {
  draft: Draft;
  /** Typed before and not saved: put aside for an edit, or refused. They return when the field is free. */
  waiting: readonly Draft[];
};

type StoredNotes = StoredDraft & { drafts: Draft[] };

const isUnsaved = ({ text, before = '' }: Draft) => text.trim() !== '' && text !== before;

/** Another device has changed or deleted the note: an edit of it can only be saved as a new one. */
const isOvertaken = (error: unknown) =>
  error instanceof NoteChangedError || clientErrorStatus(error) === 404;

/** Whether a text was emptied or replaced as a whole, and not corrected. */
const isOtherText = (before: string, text: string) =>
  text.trim() === '' || (text[0] !== before[0] && text.at(-1) !== before.at(-1));

/** The one field of the home screen in which notes are written and edited; the device keeps what is typed. */
export function createNoteField(draftStore: DraftStore, client: QueryClient) {
  const store = createStore<State>(() => ({ draft: { text: '' }, waiting: [] }));
  let saving: readonly Draft[] = [];
  let saves = 0;
  /** The texts of edited notes, before and after each edit. */
  const seen: string[] = [];

  const autosave = createAutosave(draftStore, (): StoredNotes | undefined => {
    const { draft, waiting } = store.getState();
    const drafts = [...waiting, ...saving, draft].filter(isUnsaved);
    return drafts.length > 0 ? { id: 'notes', media: { uploads: [] }, drafts } : undefined;
  });
  store.subscribe(autosave.saveSoon);

  /** Removes the draft from the field and shows the one that was put aside last. */
  function showNext() {
    const { waiting } = store.getState();
    store.setState({ draft: waiting.at(-1) ?? { text: '' }, waiting: waiting.slice(0, -1) });
  }

  const isFree = ({ text, noteId }: Draft) => !noteId && text.trim() === '';

  function putBack(draft: Draft) {
    const { draft: shown, waiting } = store.getState();
    if (isFree(shown)) store.setState({ draft });
    else store.setState({ waiting: [...waiting, draft] });
  }

  const drop = (isDropped: (draft: Draft) => boolean) => {
    saving = saving.filter((draft) => !isDropped(draft));
    store.setState(({ waiting }) => ({ waiting: waiting.filter((draft) => !isDropped(draft)) }));
    if (isDropped(store.getState().draft)) showNext();
  };

  async function send(draft: Draft) {
    const { noteId, text, before = '' } = draft;
    if (noteId) {
      seen.push(before, text);
      return updateNote(client, { id: noteId, text, seen });
    }
    draft.attempts ??= restoreAttempts();
    return createNote(client, { body: { text }, attempts: draft.attempts, flush: autosave.flush });
  }

  function tellFailure(error: unknown, { noteId }: Draft) {
    if (noteId && isOvertaken(error)) {
      const what = error instanceof NoteChangedError ? 'изменили' : 'удалили';
      toast.error(`Заметку ${what} на другом устройстве. Ваш текст можно сохранить как новую`);
    } else if (noteId) tellError(error, 'Заметка не обновлена');
    else tellError(error, 'Заметка не сохранена');
  }

  return {
    store,
    flush: autosave.flush,

    write: (text: string) =>
      store.setState(({ draft: { attempts, ...draft } }) => ({
        draft: {
          ...draft,
          text,
          save: undefined,
          // Another text is another note: a retry would overwrite the one that a lost reply may have created.
          ...(attempts && !isOtherText(draft.text, text) && { attempts }),
        },
      })),

    async save() {
      const { draft } = store.getState();
      const sent = { ...draft, text: draft.text.trim(), save: ++saves };
      if (!sent.text) return;
      saving = [...saving, sent];
      showNext();
      try {
        await autosave.flush();
        await send(sent);
        hapticMedium();
        // An earlier edit of the note, refused then, would now undo this one.
        const { noteId } = sent;
        if (noteId) drop(({ noteId: id, save = saves }) => id === noteId && save < sent.save);
      } catch (error) {
        // Not put back if its note was deleted here meanwhile, or the user has signed out.
        if (saving.includes(sent) && !isCancel(error)) {
          putBack(sent.noteId && isOvertaken(error) ? { text: sent.text } : sent);
          tellFailure(error, sent);
        }
      }
      saving = saving.filter((each) => each !== sent);
      void autosave.flush();
    },

    edit({ id, text }: Note) {
      const { draft, waiting } = store.getState();
      if (draft.noteId === id) return;
      const others = isUnsaved(draft) ? [...waiting, draft] : waiting;
      const known = others.find(({ noteId }) => noteId === id);
      store.setState({
        draft: known ?? { text, noteId: id, before: text },
        waiting: others.filter((other) => other !== known),
      });
    },

    /** Gives up the edit that is shown. */
    cancel: showNext,

    /** The user has left the field. */
    leave() {
      if (isFree(store.getState().draft)) showNext();
    },

    /** The note is deleted, and with it whatever was written in it. */
    forget: (id: string) => drop(({ noteId }) => noteId === id),

    /** Restores the drafts of the last run, except those that were saved after all. */
    async restore() {
      const [work] = (await readDrafts(draftStore)) as Partial<StoredNotes>[];
      // Stored data may be damaged.
      const drafts = (Array.isArray(work?.drafts) ? work.drafts : []).filter(
        (draft) => typeof draft?.text === 'string',
      );
      if (!work || drafts.length === 0) return;
      autosave.markRestored(work as StoredNotes);
      for (const draft of drafts) {
        draft.save = undefined;
        if (draft.attempts) draft.attempts = restoreAttempts(draft.attempts);
      }
      const { draft, waiting } = store.getState();
      store.setState({ waiting: [...drafts, ...waiting] });
      if (isFree(draft)) showNext();
      for (const kept of drafts) {
        const isSaved = await wasSaved(kept).catch(() => false);
        if (isSaved) drop((draft) => draft === kept);
      }
    },
  };
}

async function wasSaved({ noteId, text, attempts }: Draft): Promise<boolean> {
  if (noteId) return (await findNote(noteId))?.text === text.trim();
  const sent = attempts?.sent.filter((body) => body.text === text.trim()) ?? [];
  return Boolean(attempts && (await findCreated({ ...attempts, sent }, noteCreateConfig)));
}
