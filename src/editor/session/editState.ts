import { hashKey } from '@tanstack/react-query';
import { applyGaragePatch, recordName } from '@/garage/data/writes/garageUpdate';
import { type GarageItem, type GarageUpdate, GarageUpdateSchema } from '@/records/garage';

export type EditWrite = {
  id: number;
  patch: GarageUpdate;
  /**
   * An action (a send, a retry, a move to another community) is over once refused: no later save may
   * repeat it. `keep` sends the edits of a conflict against the newer version.
   */
  kind: 'edit' | 'action' | 'keep';
};

export type EditConflict = {
  title: string;
  /** The revision that stands on the service, if it told. */
  rev?: number;
  /** The user's edits that met the newer version. */
  patch: GarageUpdate;
};

/** One post while it is edited. */
export type EditState = {
  /** The newest version known to stand on the service. */
  stored: GarageItem;
  /** The version the user works on: a write that names its revision meets whatever came later. */
  base: GarageItem;
  /** Changes under way, in the order in which they are sent. */
  writes: readonly EditWrite[];
  /** Changes that did not get through; the next save takes them along. */
  failed: GarageUpdate;
  conflict: EditConflict | null;
};

export type EditEvent =
  | { type: 'written'; write: EditWrite }
  | { type: 'saved'; id?: number; item: GarageItem }
  | { type: 'failed'; id: number }
  | { type: 'conflicted'; id: number; title: string; rev?: number }
  | { type: 'received'; item: GarageItem; isUntouched: boolean }
  | { type: 'cancelled' };

export const editStateOf = (stored: GarageItem): EditState => ({
  stored,
  base: stored,
  writes: [],
  failed: {},
  conflict: null,
});

export function editReducer(state: EditState, event: EditEvent): EditState {
  switch (event.type) {
    case 'written': {
      const { write } = event;
      return {
        ...state,
        writes: [...state.writes, write],
        failed: without(state.failed, [write.patch]),
      };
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
    case 'cancelled':
      return { ...state, conflict: null, failed: { ...state.failed, ...state.conflict?.patch } };
  }
}

function receive(state: EditState, item: GarageItem, isUntouched: boolean): EditState {
  const { stored } = state;
  if (item.edit_rev < stored.edit_rev) return state;
  if (item.edit_rev === stored.edit_rev) {
    // The same version: only what the service notes beside it can be news. While a change is under
    // way, the content is ahead of the service, as lists show a change before it is saved.
    const content = state.writes.length > 0 ? contentNames() : [];
    const known = content.map((name) => [name, stored[name]]);
    const noted: GarageItem = { ...item, ...Object.fromEntries(known) };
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

const newerOf = (known: GarageItem, item: GarageItem) =>
  item.edit_rev >= known.edit_rev ? item : known;

/** The post as the user wants it: his changes laid over the stored version, saved or not. */
export function editedItem({ stored, writes, failed, conflict }: EditState): GarageItem {
  const lay = (item: GarageItem, patch: GarageUpdate) =>
    applyGaragePatch(item, patch, item.updated_at);
  const underWay = patchesOf(writes).reduce(lay, stored);
  const { status, fail_reason, publish_warning } = underWay;
  // A time that was refused makes no timed post.
  const waiting = without({ ...failed, ...conflict?.patch }, patchesOf(writes));
  return { ...lay(underWay, waiting), status, fail_reason, publish_warning };
}

/**
 * Whether a newer version holds nothing but what the user knows or has sent himself: a save whose
 * reply was lost raises the revision too, and nobody is to be asked about his own edits.
 */
export function isOwnVersion(fresh: GarageItem, known: GarageItem, sent: GarageUpdate[]): boolean {
  const possible = sent.map((patch) => applyGaragePatch(known, patch, known.updated_at));
  return [...contentNames(), 'status' as const].every((name) =>
    [known, ...possible].some((version) => isSame(fresh[name], version[name])),
  );
}

/** The item has every value of the patch. */
export const hasLanded = (patch: GarageUpdate, item: GarageItem) =>
  isEmptyPatch(withoutLanded(patch, item));

export const isEmptyPatch = (patch: GarageUpdate) => Object.keys(patch).length === 0;

const patchesOf = (writes: readonly EditWrite[]) => writes.map(({ patch }) => patch);

/** The patch less the fields that the others hold. */
function without(patch: GarageUpdate, others: GarageUpdate[]): GarageUpdate {
  const left = Object.entries(patch).filter(([key]) => !others.some((other) => key in other));
  return Object.fromEntries(left);
}

const SERVICE_FIELDS = ['status', 'publish_warning', 'source_template'];

/** What of a record the user writes, by the record's names. */
const contentNames = () =>
  Object.keys(GarageUpdateSchema.shape)
    .filter((key) => !SERVICE_FIELDS.includes(key))
    .map(recordName) as (keyof GarageItem)[];

/** What has reached the service some other way need not be sent again. */
function withoutLanded(patch: GarageUpdate, item: GarageItem): GarageUpdate {
  const landed = Object.entries(patch).filter(([key, value]) =>
    isSame(item[recordName(key) as keyof GarageItem], value),
  );
  return without(patch, [Object.fromEntries(landed)]);
}

const TIMESTAMP = /^\d{4}-\d\d-\d\dT[\d:.]+(?:Z|[+-]\d\d:\d\d)$/;

// The service may write the same moment in another way.
const comparable = (value: unknown) =>
  typeof value === 'string' && TIMESTAMP.test(value) ? Date.parse(value) : (value ?? null);

const isSame = (a: unknown, b: unknown) => hashKey([comparable(a)]) === hashKey([comparable(b)]);
