import {
  getContentFields,
  isSameValue,
  omitApplied,
  withEdits,
  withPatch,
} from '@/garage/data/writes/garagePatch';
import type { GarageItem, GarageUpdate } from '@/records/posts/garage';

export type Write = {
  id: number;
  patch: GarageUpdate;
  /**
   * A refused edit is retried with the next save. An action (a send, a retry, a move to another community)
   * is never retried. `overwrite` saves the edits of a conflict over the newer version.
   */
  kind: 'edit' | 'action' | 'overwrite';
};

type Conflict = {
  title: string;
  /** The revision on the service, if the reply named it. */
  rev?: number;
  /** The user's edits that met the newer version. */
  patch: GarageUpdate;
};

/** A post while it is edited, which others can change at the same time. */
export type EditState = {
  /** The newest version known from the service. */
  stored: GarageItem;
  /** The version that the user's edits are based on. Writes name its revision; a newer one means a conflict. */
  base: GarageItem;
  /** The queue of changes; the first one is being sent. */
  writes: readonly Write[];
  /** Edits that could not be saved; the next save retries them. */
  failed: GarageUpdate;
  conflict: Conflict | null;
};

export type EditEvent =
  | { type: 'queued'; write: Write }
  | { type: 'saved'; id?: number; item: GarageItem }
  | { type: 'failed'; id: number }
  | { type: 'conflicted'; id: number; title: string; rev?: number }
  | { type: 'received'; item: GarageItem; isUntouched: boolean }
  /** Edits from the device, left by an earlier start of the app, with the version that they are based on. */
  | { type: 'restored'; base: GarageItem; changes: GarageUpdate }
  /** The user has closed the question about a conflict: its edits are retried with the next save. */
  | { type: 'deferred' }
  /** The user gives up all edits that are not being sent. */
  | { type: 'discarded' };

export const createEditState = (stored: GarageItem): EditState => ({
  stored,
  base: stored,
  writes: [],
  failed: {},
  conflict: null,
});

/** The reducer of one post's editing. */
export function nextEditState(state: EditState, event: EditEvent): EditState {
  switch (event.type) {
    case 'queued': {
      const { write } = event;
      const failed = omitFields(state.failed, [write.patch]);
      // "Keep mine" must not bring back an older value.
      const conflict =
        write.kind === 'edit' && state.conflict
          ? { ...state.conflict, patch: omitFields(state.conflict.patch, [write.patch]) }
          : state.conflict;
      return { ...state, writes: [...state.writes, write], failed, conflict };
    }
    case 'saved': {
      const { id, item } = event;
      const hasOverwritten = state.writes.some(
        (write) => write.id === id && write.kind === 'overwrite',
      );
      return {
        stored: pickNewer(state.stored, item),
        base: pickNewer(state.base, item),
        writes: state.writes.filter((write) => write.id !== id),
        failed: omitApplied(state.failed, item),
        conflict: hasOverwritten ? null : state.conflict,
      };
    }
    case 'failed': {
      const at = state.writes.findIndex(({ id }) => id === event.id);
      const write = state.writes[at];
      if (!write) return state;
      const later = state.writes.slice(at + 1);
      const refused = write.kind === 'edit' ? omitFields(write.patch, getPatches(later)) : {};
      return {
        ...state,
        writes: state.writes.filter((each) => each !== write),
        failed: { ...state.failed, ...refused },
      };
    }
    case 'conflicted': {
      // The edits still in the queue are based on the same outdated revision: they join the conflict.
      const edits = state.writes.filter(({ kind }) => kind === 'edit');
      const patch = Object.assign({}, state.conflict?.patch, ...getPatches(edits));
      const { title, rev } = event;
      return { ...state, writes: [], conflict: { title, rev, patch } };
    }
    case 'received':
      return receive(state, event.item, event.isUntouched);
    case 'restored': {
      const failed = { ...omitApplied(event.changes, state.stored), ...state.failed };
      // Without changes of the post, such as when only the days of a series are typed, nothing can conflict.
      const hasEdits = Object.keys(failed).length > 0;
      const isNewer = hasEdits && state.stored.edit_rev > event.base.edit_rev;
      return { ...state, failed, base: isNewer ? event.base : state.base };
    }
    case 'deferred':
      return { ...state, conflict: null, failed: { ...state.failed, ...state.conflict?.patch } };
    case 'discarded':
      return { ...state, conflict: null, failed: {} };
  }
}

function receive(state: EditState, item: GarageItem, isUntouched: boolean): EditState {
  const { stored } = state;
  if (item.edit_rev < stored.edit_rev) return state;
  if (item.edit_rev === stored.edit_rev) {
    // The same revision: only fields that the service sets by itself can be new. While a change is being
    // sent, `item` may come from a list that shows it optimistically, so its content is ignored.
    const content = state.writes.length > 0 ? getContentFields() : [];
    const known = content.map((name) => [name, getField(stored, name)]);
    const noted: GarageItem = { ...item, ...Object.fromEntries(known) };
    return { ...state, stored: noted, base: state.base === stored ? noted : state.base };
  }
  return {
    ...state,
    stored: item,
    // Without edits of his own the user goes on from the newer version.
    base: isUntouched ? item : state.base,
    failed: omitApplied(state.failed, item),
  };
}

/** The post as the editor shows it: the stored version with all of the user's changes, saved or not. */
export function editedItem({ stored, writes, failed, conflict }: EditState): GarageItem {
  const waiting = omitFields({ ...failed, ...conflict?.patch }, getPatches(writes));
  return withEdits(getPatches(writes).reduce(withPatch, stored), waiting);
}

/** All edits that the service is not known to have. */
export const pendingChanges = ({ writes, failed, conflict }: EditState): GarageUpdate =>
  Object.assign({}, failed, conflict?.patch, ...getPatches(writes.filter(isEdit)));

/**
 * Whether a newer revision holds only the user's own edits: a save whose reply was lost raises the revision
 * too, and that is no conflict. `sent` are the patches that may have arrived.
 */
export function isOwnVersion(fresh: GarageItem, known: GarageItem, sent: GarageUpdate[]): boolean {
  const possible = [known, ...sent.map((patch) => withPatch(known, patch))];
  // The status counts too: the post may have been published meanwhile.
  return [...getContentFields(), 'status'].every((name) =>
    possible.some((version) => isSameValue(getField(fresh, name), getField(version, name))),
  );
}

const isEdit = ({ kind }: Write) => kind !== 'action';

const getPatches = (writes: readonly Write[]) => writes.map(({ patch }) => patch);

const getField = (item: GarageItem, name: string) => (item as Record<string, unknown>)[name];

const pickNewer = (known: GarageItem, item: GarageItem) =>
  item.edit_rev >= known.edit_rev ? item : known;

/** The patch less the fields that the others hold. */
const omitFields = (patch: GarageUpdate, others: object[]): GarageUpdate =>
  Object.fromEntries(
    Object.entries(patch).filter(([key]) => !others.some((other) => key in other)),
  );
