import { isAxiosError, isCancel } from 'axios';
import { createStore } from 'zustand/vanilla';
import { extractErrorMessage, garageConflict } from '@/core/errors/errorTexts';
import { writeClipboard } from '@/platform/clipboard';
import type { GarageItem, GarageUpdate } from '@/records/garage';
import { decodeUrlsForEditing } from '@/ui/text/decodeUrlsInText';
import { PAST_SCHEDULE_ERROR } from '@/ui/text/scheduleDates';
import { toast } from '@/ui/toast';
import { createPostDraft, type PostDraft, TimerError } from './createPostDraft';
import {
  type EditEvent,
  type EditState,
  type EditWrite,
  editedItem,
  editReducer,
  editStateOf,
  hasLanded,
  isEmptyPatch,
  isOwnVersion,
} from './editState';

/** How the post is written and read where the editor is open. */
export type EditHost = {
  save: (patch: GarageUpdate, revision: number) => Promise<GarageItem | undefined>;
  readFresh: () => Promise<GarageItem | undefined>;
};

type SessionState = {
  edit: EditState;
  draft: PostDraft;
  /** One more whenever a newer version has taken the place of the user's edits. */
  version: number;
  /** The explicit save runs. */
  isSaving: boolean;
  /** A choice about a conflict is being carried out. */
  isSettling: boolean;
  isUploading: boolean;
  isDeleting: boolean;
};

export type EditSession = ReturnType<typeof createEditSession>;

/**
 * The editing of one post. Changes show at once and are sent one after another, each naming the
 * revision known when its turn comes; they go on being sent after the editor has closed.
 */
export function createEditSession(item: GarageItem) {
  const edit = editStateOf(item);
  const store = createStore<SessionState>(() => ({
    edit,
    draft: createPostDraft(item),
    version: 0,
    isSaving: false,
    isSettling: false,
    isUploading: false,
    isDeleting: false,
  }));
  let host: EditHost | undefined;
  let isOpen = false;
  let wasLeft = false;
  let lastId = 0;
  let turn: Promise<unknown> = Promise.resolve();
  /** What was sent without a reply; the service may have it all the same. */
  let unanswered: GarageUpdate[] = [];

  const getEdit = () => store.getState().edit;
  const getItem = () => editedItem(getEdit());

  function dispatch(event: EditEvent) {
    const next = editReducer(getEdit(), event);
    store.setState({ edit: next });
    store.getState().draft.follow(editedItem(next));
  }

  type Send = (revision: number) => Promise<GarageItem | undefined>;
  const save =
    (patch: GarageUpdate): Send =>
    async (revision) =>
      host?.save(patch, revision);

  /** Resolves with the stored post, or with nothing when the change did not get through. */
  function write(patch: GarageUpdate, kind: EditWrite['kind'], send: Send) {
    const id = ++lastId;
    dispatch({ type: 'written', write: { id, patch, kind } });
    // A conflict of an earlier write takes those behind it out of the line.
    const isWaiting = () => getEdit().writes.some((each) => each.id === id);
    const result = turn.then(() => (isWaiting() ? attempt({ id, patch, kind }, send) : undefined));
    turn = result;
    return result;
  }

  async function attempt(
    write: EditWrite,
    send: Send,
    isRepeated = false,
  ): Promise<GarageItem | undefined> {
    const { id, kind } = write;
    try {
      const saved = await send(getEdit().base.edit_rev);
      if (saved) {
        unanswered = [];
        dispatch({ type: 'saved', id, item: saved });
      } else {
        dispatch({ type: 'failed', id });
      }
      return saved;
    } catch (error) {
      const conflict = garageConflict(error);
      const own = conflict && kind !== 'keep' && !isRepeated && (await readOwnVersion(write.patch));
      if (own) {
        const isThere = hasLanded(write.patch, own);
        dispatch({ type: 'saved', id: isThere ? id : undefined, item: own });
        return isThere ? own : attempt(write, send, true);
      }
      if (conflict && kind !== 'action') {
        dispatch({ type: 'conflicted', id, ...conflict });
        if (!isOpen) toast.error('Запись изменил другой человек — последние правки не сохранены');
        return undefined;
      }
      if (hadNoReply(error)) unanswered.push(write.patch);
      dispatch({ type: 'failed', id });
      if (conflict) {
        toast.info('Запись изменилась — посмотрите и повторите');
        await reload();
      } else if (isGone(error) && (await saveTextOfDeleted())) {
        toast.error('Запись удалили. Ваш текст скопирован');
      } else {
        tellFailure(error);
      }
      return undefined;
    }
  }

  /** No save can succeed any more, and leaving the editor would take the user's words along. */
  async function saveTextOfDeleted(): Promise<boolean> {
    const own = store.getState().draft.text.read();
    if (!isUnsaved() || !own.trim()) return false;
    return writeClipboard(own).then(
      () => true,
      () => false,
    );
  }

  function receive(item: GarageItem) {
    dispatch({ type: 'received', item, isUntouched: !isUnsaved() });
  }

  /** After an action that was refused, the user decides anew by what stands on the service. */
  async function reload() {
    const fresh = await host?.readFresh().catch(() => undefined);
    if (fresh) receive(fresh);
  }

  /**
   * The stored post, if nobody else has changed it. A request whose reply got lost has raised the
   * revision all the same, and the phone's own network code may send one a second time.
   */
  async function readOwnVersion(patch: GarageUpdate): Promise<GarageItem | undefined> {
    const fresh = await host?.readFresh().catch(() => undefined);
    if (!fresh || !isOwnVersion(fresh, getEdit().base, [...unanswered, patch])) return undefined;
    unanswered = [];
    return fresh;
  }

  /** The stored post for a choice about a conflict; tells why when there is none. */
  async function readFresh(): Promise<GarageItem | undefined> {
    try {
      const fresh = await host?.readFresh();
      if (!fresh && isOpen) toast.error('Запись недоступна. Обновите Гараж');
      return fresh;
    } catch (error) {
      if (isOpen) tellFailure(error);
      return undefined;
    }
  }

  async function settle(choice: () => Promise<void>) {
    if (!getEdit().conflict || store.getState().isSettling) return;
    store.setState({ isSettling: true });
    // A field that was left for the choice may still be on its way.
    await untilIdle();
    await choice();
    store.setState({ isSettling: false });
  }

  /** Nothing is on its way any more. */
  async function untilIdle() {
    let last: unknown;
    while (last !== turn) {
      last = turn;
      await turn;
    }
  }

  /** Something waits for the user's own save. */
  function needsSave(): boolean {
    const { failed, conflict } = getEdit();
    return !isEmptyPatch(failed) || !!conflict || store.getState().draft.isChanged();
  }

  /** A post that is being sent holds nothing that could get lost by leaving it. */
  function isUnsaved(): boolean {
    return getEdit().writes.some(({ kind }) => kind !== 'action') || needsSave();
  }

  /** Saves the short fields, whose editing has no end of its own on a phone. */
  function saveFields() {
    const changes = store.getState().draft.fieldChanges();
    if (!isEmptyPatch(changes)) void write(changes, 'edit', save(changes));
  }

  return {
    store,
    getItem,
    getRevision: () => getEdit().base.edit_rev,
    needsSave,
    isUnsaved,
    saveFields,

    /** Returns the closing. What is on its way then goes on; what fails is told, not kept. */
    open(opened: EditHost) {
      host = opened;
      isOpen = true;
      if (wasLeft) {
        const edit = { ...getEdit(), failed: {}, conflict: null };
        store.setState({ edit, draft: createPostDraft(editedItem(edit)) });
      }
      return () => {
        isOpen = false;
        wasLeft = true;
      };
    },

    /** What the user has written and the service does not have; else nothing. */
    unsavedText() {
      const own = store.getState().draft.text.read();
      return own === decodeUrlsForEditing(getEdit().stored.post_text) ? '' : own;
    },

    /** Hears of everything that can change `needsSave`. */
    subscribe(listener: () => void) {
      const { draft } = store.getState();
      const stops = [store, draft.store, draft.text].map((each) => each.subscribe(listener));
      return () => {
        for (const stop of stops) stop();
      };
    },

    isIdle: () => getEdit().writes.length === 0,
    untilIdle,

    /** The post as it came from the service or from a list. */
    receive,

    /** The post as a write of the user's made outside the session has left it. */
    acknowledge: (saved: GarageItem) => dispatch({ type: 'saved', item: saved }),

    /** An option: saved at once. */
    change: (patch: GarageUpdate) => write(patch, 'edit', save(patch)),

    /** A change that makes sense only now, like a move to another community. */
    changeOnce: (patch: GarageUpdate) => write(patch, 'action', save(patch)),

    /** Sends or retries the post; `expected` is what it will look like. The caller tells failures. */
    act(expected: GarageUpdate, send: Send) {
      return write(expected, 'action', (revision) =>
        send(revision).catch(async (error) => {
          if (!isCancel(error)) await reload();
          return undefined;
        }),
      );
    },

    /**
     * The user's own save. True when everything he has done is on the service. A time that he may no
     * longer set stays behind, rather than keep the text from being saved.
     */
    async save(maySchedule = true): Promise<boolean> {
      const { draft, isSaving, isSettling, isUploading } = store.getState();
      if (isSaving || isSettling || isUploading) return false;
      let changes: GarageUpdate;
      try {
        changes = { ...getEdit().failed, ...draft.fieldChanges(), ...draft.postChanges() };
        if (!maySchedule) delete changes.scheduled_at;
        const { scheduled_at: moment } = changes;
        if (moment && Date.parse(moment) <= Date.now()) throw new TimerError(PAST_SCHEDULE_ERROR);
      } catch (error) {
        if (!(error instanceof TimerError)) throw error;
        toast.error(error.message);
        return false;
      }
      store.setState({ isSaving: true });
      if (!isEmptyPatch(changes)) void write(changes, 'edit', save(changes));
      await untilIdle();
      store.setState({ isSaving: false });
      return isOpen && !isUnsaved() && !store.getState().isUploading;
    },

    /** The user's edits win over the newer version. */
    keepOwn: () =>
      settle(async () => {
        const { conflict } = getEdit();
        const revision = conflict?.rev ?? (await readFresh())?.edit_rev;
        if (!conflict || revision === undefined) return;
        const { patch } = conflict;
        await write(patch, 'keep', () => save(patch)(revision));
      }),

    /** The newer version takes the place of the user's edits, whose text goes to the clipboard. */
    viewNewer: () =>
      settle(async () => {
        const fresh = await readFresh();
        if (!fresh) return;
        const own = store.getState().draft.text.read();
        try {
          // An empty text would only push out what the user may have put there himself.
          if (own.trim()) await writeClipboard(own);
        } catch (error) {
          toast.error(extractErrorMessage(error));
          return;
        }
        store.setState(({ version }) => ({
          edit: editStateOf(fresh),
          draft: createPostDraft(fresh),
          version: version + 1,
        }));
        if (own.trim()) toast.info('Ваш текст скопирован');
      }),

    /** Decides later: the edits wait for the next save. */
    cancelConflict() {
      if (getEdit().conflict && !store.getState().isSettling) dispatch({ type: 'cancelled' });
    },
  };
}

const hadNoReply = (error: unknown) => isAxiosError(error) && !error.response && !isCancel(error);

const isGone = (error: unknown) => isAxiosError(error) && error.response?.status === 404;

function tellFailure(error: unknown) {
  if (isCancel(error)) return;
  toast.error(
    hadNoReply(error) ? 'Не удалось сохранить правки — нет связи' : extractErrorMessage(error),
  );
}
