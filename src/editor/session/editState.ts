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
   * An action (a send, a retry, a move to another community) is over once refused: no later save may
   * repeat it. `keep` sends the edits of a conflict against the newer version.
   */
  kind: 'edit' | 'action' | 'keep';
};

export type Conflict = {
  title: string;
  /** The revision that stands on the service, if it told. */
  rev?: number;
  /** The user's edits that met the newer version. */
  patch: GarageUpdate;
};

/** A post while it is edited, which others change too. */
export type EditState = {
  /** The newest version known to stand on the service. */
  stored: GarageItem;
  /** The version the user works on: a write that names its revision meets whatever came later. */
  base: GarageItem;
  /** Changes under way, in the order in which they are sent. */
  writes: readonly Write[];
  /** Changes that did not get through; the next save takes them along. */
  failed: GarageUpdate;
  conflict: Conflict | null;
};

export type EditEvent =
  | { type: 'written'; write: Write }
  | { type: 'saved'; id?: number; item: GarageItem }
  | { type: 'failed'; id: number }
  | { type: 'conflicted'; id: number; title: string; rev?: number }
  | { type: 'received'; item: GarageItem; isUntouched: boolean }
  /** Edits that an earlier run of the app has left, and the version that they began from. */
  | { type: 'restored'; base: GarageItem; changes: GarageUpdate }
  /** The edits of a conflict wait for the next save. */
  | { type: 'putOff' }
  /** The user has given up what is not on its way. */
  | { type: 'dropped' };

export const editStateOf = (stored: GarageItem): EditState => ({
  stored,
  base: stored,
  writes: [],
  failed: {},
  conflict: null,
});

/** The steps of one post's editing; a plain function, as they are what can go wrong. */
export function nextEditState(state: EditState, event: EditEvent): EditState {
  switch (event.type) {
    case 'written': {
      const { write } = event;
      const failed = without(state.failed, [write.patch]);
      return { ...state, writes: [...state.writes, write], failed };
    }
    case 'saved': {
      const { id, item } = event;
      const hasKept = state.writes.some((write) => write.id === id && write.kind === 'keep');
      return {
        stored: newerOf(state.stored, item),
        base: newerOf(state.base, item),
        writes: state.writes.filter((write) => write.id !== id),
        failed: omitApplied(state.failed, item),
        conflict: hasKept ? null : state.conflict,
      };
    }
    case 'failed': {
      const at = state.writes.findIndex(({ id }) => id === event.id);
      const write = state.writes[at];
      if (!write) return state;
      const later = state.writes.slice(at + 1);
      const refused = write.kind === 'edit' ? without(write.patch, patchesOf(later)) : {};
      return {
        ...state,
        writes: state.writes.filter((each) => each !== write),
        failed: { ...state.failed, ...refused },
      };
    }
    case 'conflicted': {
      // What was to follow is based on the same old version, so it belongs to the same choice.
      const edits = state.writes.filter(({ kind }) => kind === 'edit');
      const patch = Object.assign({}, state.conflict?.patch, ...patchesOf(edits));
      const { title, rev } = event;
      return { ...state, writes: [], conflict: { title, rev, patch } };
    }
    case 'received':
      return receive(state, event.item, event.isUntouched);
    case 'restored': {
      const failed = { ...omitApplied(event.changes, state.stored), ...state.failed };
      const isNewer = state.stored.edit_rev > event.base.edit_rev;
      return { ...state, failed, base: isNewer ? event.base : state.base };
    }
    case 'putOff':
      return { ...state, conflict: null, failed: { ...state.failed, ...state.conflict?.patch } };
    case 'dropped':
      return { ...state, conflict: null, failed: {} };
  }
}

function receive(state: EditState, item: GarageItem, isUntouched: boolean): EditState {
  const { stored } = state;
  if (item.edit_rev < stored.edit_rev) return state;
  if (item.edit_rev === stored.edit_rev) {
    // The same version: only what the service notes beside it can be news. While a change is under
    // way, the content is ahead of the service, as lists show a change before it is saved.
    const content = state.writes.length > 0 ? getContentFields() : [];
    const known = content.map((name) => [name, fieldOf(stored, name)]);
    const noted: GarageItem = { ...item, ...Object.fromEntries(known) };
    return { ...state, stored: noted, base: state.base === stored ? noted : state.base };
  }
  return {
    ...state,
    stored: item,
    // Whoever has changed nothing goes on from what the screen now shows.
    base: isUntouched ? item : state.base,
    failed: omitApplied(state.failed, item),
  };
}

/** The post as the user wants it: his changes laid over the stored version, saved or not. */
export function editedItem({ stored, writes, failed, conflict }: EditState): GarageItem {
  const waiting = without({ ...failed, ...conflict?.patch }, patchesOf(writes));
  return withEdits(patchesOf(writes).reduce(withPatch, stored), waiting);
}

/** All changes that the service is not known to have. */
export const pendingChanges = ({ writes, failed, conflict }: EditState): GarageUpdate =>
  Object.assign({}, failed, conflict?.patch, ...patchesOf(writes.filter(isEdit)));

/**
 * Whether a newer version holds nothing but what the user knows or has sent himself: a save whose reply
 * was lost raises the revision too, and nobody is to be asked about his own edits.
 */
export function isOwnVersion(fresh: GarageItem, known: GarageItem, sent: GarageUpdate[]): boolean {
  const possible = [known, ...sent.map((patch) => withPatch(known, patch))];
  // Somebody who waits for a choice must hear of what the service has made of it, too.
  return [...getContentFields(), 'status'].every((name) =>
    possible.some((version) => isSameValue(fieldOf(fresh, name), fieldOf(version, name))),
  );
}

const isEdit = ({ kind }: Write) => kind !== 'action';

const patchesOf = (writes: readonly Write[]) => writes.map(({ patch }) => patch);

const fieldOf = (item: GarageItem, name: string) => (item as Record<string, unknown>)[name];

const newerOf = (known: GarageItem, item: GarageItem) =>
  item.edit_rev >= known.edit_rev ? item : known;

/** The patch less the fields that the others hold. */
const without = (patch: GarageUpdate, others: object[]): GarageUpdate =>
  Object.fromEntries(
    Object.entries(patch).filter(([key]) => !others.some((other) => key in other)),
  );
