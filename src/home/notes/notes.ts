import { type QueryClient, useQuery } from '@tanstack/react-query';
import { api } from '@/core/api/api';
import {
  type CreateConfig,
  createIdempotently,
  getTemporaryId,
  isBeingCreated,
  type NewRecord,
} from '@/core/api/createIdempotently';
import { validatePageReply, validateReply } from '@/core/api/validateReply';
import { runRepeatable, verifyWrite } from '@/core/api/writeOutcome';
import { addItem, changeItem, putItem, removeItem } from '@/core/cache/listChanges';
import { LIST_FRESH_MS } from '@/core/cache/listFreshness';
import { optimisticWrite, useOptimisticData } from '@/core/cache/optimisticWrite';
import { runInAccountQueue } from '@/core/session/runInAccountQueue';
import type { Page } from '@/records/base';
import { utcNow } from '@/records/idsAndTimes';
import type { Note } from '@/records/notes';
import { hasId, recordReader } from '@/records/recordReader';
import { deleteRecord } from '@/ui/deleteRecord';

export const notesKey = ['notes'] as const;

const readNote = recordReader<Note>(hasId, {
  id: '',
  created_at: '',
  updated_at: '',
  is_deleted: false,
  text: '',
});

async function loadNotes(): Promise<Page<Note>> {
  return validatePageReply(
    (await api.get('/notes', { params: { limit: 50, offset: 0 } })).data,
    readNote,
  );
}

const NO_NOTES: Page<Note> = { items: [], total: 0 };

/** The account's latest notes. */
export function useNotesList() {
  const query = useQuery({
    queryKey: notesKey,
    queryFn: loadNotes,
    staleTime: LIST_FRESH_MS,
    refetchOnWindowFocus: false,
  });
  // A note written before the list has come is shown too.
  const data = useOptimisticData(notesKey, query.data ?? NO_NOTES);
  return { ...query, notes: data.items, total: data.total };
}

export type NoteBody = Pick<Note, 'text'>;

const read = ({ data }: { data: unknown }) => validateReply(data, readNote);

export const noteCreateConfig: CreateConfig<NoteBody, Note> = {
  listKey: notesKey,
  load: async () => (await loadNotes()).items,
  isCreatedFrom: (note, { text }) => note.text === text,
  isOtherRecord: () => false,
  create: async (body) => read(await api.post('/notes', body)),
  change: async (id, body) => read(await api.patch(`/notes/${id}`, body)),
};

export const findNote = async (id: string) =>
  (await loadNotes()).items.find((note) => note.id === id);

/** One after another: two edits of a note must end as the second, and equal notes are told apart by their order. */
const inQueue = <Reply>(write: () => Promise<Reply>) => runInAccountQueue('notes', write);

export function createNote(client: QueryClient, note: NewRecord<NoteBody>) {
  const { attempts, body } = note;
  const { text } = body;
  const now = utcNow();
  const id = getTemporaryId(attempts);
  const shown: Note = { id, text, created_at: now, updated_at: now, is_deleted: false };
  // Already in the list, though its reply was lost.
  const isEarlierAttempt = (note: Note) =>
    attempts.sent.length > 0 &&
    !attempts.known.includes(note.id) &&
    !isBeingCreated(note) &&
    note.text === text;
  return optimisticWrite(
    client,
    notesKey,
    (page: Page<Note>) => (page.items.some(isEarlierAttempt) ? page : putItem(shown)(page)),
    () => inQueue(() => createIdempotently(note, noteCreateConfig)),
    (made) => addItem(made),
  );
}

/** Another device has changed the note since the edit of it began. */
export class NoteChangedError extends Error {}

type NoteEdit = {
  id: string;
  text: string;
  /** What the user has seen in the note, or written into it: only that may be replaced. */
  seen: readonly string[];
};

export const updateNote = (client: QueryClient, { id, text, seen }: NoteEdit) =>
  optimisticWrite(client, notesKey, changeItem<Note>(id, { text, updated_at: utcNow() }), () =>
    inQueue(() =>
      runRepeatable(id, async () => {
        const stored = (await findNote(id))?.text ?? text;
        if (stored !== text && !seen.includes(stored)) throw new NoteChangedError();
        return verifyWrite<unknown>(
          api.patch(`/notes/${id}`, { text }),
          async () => (await findNote(id))?.text === text || undefined,
        );
      }),
    ),
  );

export const deleteNote = (client: QueryClient, { id, text }: Note) =>
  optimisticWrite(client, notesKey, removeItem(id), () =>
    inQueue(() =>
      deleteRecord(`/notes/${id}`, 'Заметку', text, async () => (await findNote(id))?.text),
    ),
  );
