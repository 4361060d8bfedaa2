import { hashKey } from '@tanstack/react-query';

/** What has to be known about a kind of record that others change too. */
export type RecordKind<Item, Patch> = {
  /** Rises with every change, whoever makes it. */
  revisionOf: (item: Item) => number;
  /** The record as the service will leave it. */
  apply: (item: Item, patch: Patch) => Item;
  /** The record with changes that are not on their way: what the service alone decides stays as it is. */
  lay: (item: Item, patch: Patch) => Item;
  /** What a change's field is called in the record. */
  nameOf: (key: string) => string;
  /** What users write in the record, by its names. */
  contentNames: () => string[];
  /** What the service makes of it: somebody who waits for a choice must hear of a change there too. */
  stateNames: readonly string[];
};

export type Write<Patch> = {
  id: number;
  patch: Patch;
  /**
   * An action (a send, a retry, a move to another community) is over once refused: no later save may
   * repeat it. `keep` sends the edits of a conflict against the newer version.
   */
  kind: 'edit' | 'action' | 'keep';
};

export type Conflict<Patch> = {
  title: string;
  /** The revision that stands on the service, if it told. */
  rev?: number;
  /** The user's edits that met the newer version. */
  patch: Patch;
};

/** One record while it is edited. */
export type WriteState<Item, Patch> = {
  /** The newest version known to stand on the service. */
  stored: Item;
  /** The version the user works on: a write that names its revision meets whatever came later. */
  base: Item;
  /** Changes under way, in the order in which they are sent. */
  writes: readonly Write<Patch>[];
  /** Changes that did not get through; the next save takes them along. */
  failed: Patch;
  conflict: Conflict<Patch> | null;
};

export type WriteEvent<Item, Patch> =
  | { type: 'written'; write: Write<Patch> }
  | { type: 'saved'; id?: number; item: Item }
  | { type: 'failed'; id: number }
  | { type: 'conflicted'; id: number; title: string; rev?: number }
  | { type: 'received'; item: Item; isUntouched: boolean }
  /** Edits that an earlier run of the app has left, and the version that they began from. */
  | { type: 'restored'; base: Item; changes: Patch }
  /** The edits of a conflict wait for the next save. */
  | { type: 'putOff' }
  /** The user has given up what is not on its way. */
  | { type: 'dropped' };

export const writeStateOf = <Item, Patch extends object>(
  stored: Item,
): WriteState<Item, Patch> => ({
  stored,
  base: stored,
  writes: [],
  failed: {} as Patch,
  conflict: null,
});

/** The steps of one record's editing; plain functions, as they are what can go wrong. */
export function writeStatesOf<Item, Patch extends object>(kind: RecordKind<Item, Patch>) {
  type State = WriteState<Item, Patch>;
  const { revisionOf, apply, lay, nameOf, contentNames, stateNames } = kind;
  const fieldOf = (item: Item, name: string) => (item as Record<string, unknown>)[name];

  /** What has reached the service some other way need not be sent again. */
  function withoutLanded(patch: Patch, item: Item): Patch {
    const left = Object.entries(patch).filter(
      ([key, value]) => !isSame(fieldOf(item, nameOf(key)), value),
    );
    return Object.fromEntries(left) as Patch;
  }

  function reduce(state: State, event: WriteEvent<Item, Patch>): State {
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
          failed: withoutLanded(state.failed, item),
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
        const failed = { ...withoutLanded(event.changes, state.stored), ...state.failed };
        const isNewer = revisionOf(state.stored) > revisionOf(event.base);
        return { ...state, failed, base: isNewer ? event.base : state.base };
      }
      case 'putOff':
        return { ...state, conflict: null, failed: { ...state.failed, ...state.conflict?.patch } };
      case 'dropped':
        return { ...state, conflict: null, failed: {} as Patch };
    }
  }

  function receive(state: State, item: Item, isUntouched: boolean): State {
    const { stored } = state;
    if (revisionOf(item) < revisionOf(stored)) return state;
    if (revisionOf(item) === revisionOf(stored)) {
      // The same version: only what the service notes beside it can be news. While a change is under
      // way, the content is ahead of the service, as lists show a change before it is saved.
      const content = state.writes.length > 0 ? contentNames() : [];
      const known = content.map((name) => [name, fieldOf(stored, name)]);
      const noted: Item = { ...item, ...Object.fromEntries(known) };
      return { ...state, stored: noted, base: state.base === stored ? noted : state.base };
    }
    return {
      ...state,
      stored: item,
      // Whoever has changed nothing goes on from what the screen now shows.
      base: isUntouched ? item : state.base,
      failed: withoutLanded(state.failed, item),
    };
  }

  const newerOf = (known: Item, item: Item) =>
    revisionOf(item) >= revisionOf(known) ? item : known;

  return {
    reduce,

    /** The record as the user wants it: his changes laid over the stored version, saved or not. */
    edited({ stored, writes, failed, conflict }: State): Item {
      const waiting = without({ ...failed, ...conflict?.patch }, patchesOf(writes));
      return lay(patchesOf(writes).reduce(apply, stored), waiting);
    },

    /** All changes that the service is not known to have. */
    pending: ({ writes, failed, conflict }: State): Patch =>
      Object.assign({}, failed, conflict?.patch, ...patchesOf(writes.filter(isEdit))),

    /**
     * Whether a newer version holds nothing but what the user knows or has sent himself: a save whose
     * reply was lost raises the revision too, and nobody is to be asked about his own edits.
     */
    isOwnVersion(fresh: Item, known: Item, sent: Patch[]): boolean {
      const possible = sent.map((patch) => apply(known, patch));
      return [...contentNames(), ...stateNames].every((name) =>
        [known, ...possible].some((version) =>
          isSame(fieldOf(fresh, name), fieldOf(version, name)),
        ),
      );
    },

    /** The record has every value of the patch. */
    hasLanded: (patch: Patch, item: Item) => isEmptyPatch(withoutLanded(patch, item)),
  };
}

const isEdit = ({ kind }: Write<unknown>) => kind !== 'action';

export const isEmptyPatch = (patch: object) => Object.keys(patch).length === 0;

const patchesOf = <Patch>(writes: readonly Write<Patch>[]) => writes.map(({ patch }) => patch);

/** The patch less the fields that the others hold. */
function without<Patch extends object>(patch: Patch, others: object[]): Patch {
  const left = Object.entries(patch).filter(([key]) => !others.some((other) => key in other));
  return Object.fromEntries(left) as Patch;
}

const TIMESTAMP = /^\d{4}-\d\d-\d\dT[\d:.]+(?:Z|[+-]\d\d:\d\d)$/;

// The service may write the same moment in another way.
const comparable = (value: unknown) =>
  typeof value === 'string' && TIMESTAMP.test(value) ? Date.parse(value) : (value ?? null);

export const isSame = (a: unknown, b: unknown) =>
  hashKey([comparable(a)]) === hashKey([comparable(b)]);
