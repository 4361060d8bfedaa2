import { isCancel } from 'axios';
import { createStore } from 'zustand/vanilla';
import { clientErrorStatus, isOutcomeUnknown } from '@/core/api/outcome';
import { garageConflict } from '@/core/errors/errorTexts';
import { isApplied } from '@/garage/data/writes/garagePatch';
import type { GarageItem, GarageUpdate } from '@/records/posts/garage';
import {
  type EditEvent,
  type EditState,
  editedItem,
  editStateOf,
  isOwnVersion,
  nextEditState,
  pendingChanges,
  type Write,
} from './editState';

export type WriterOptions = {
  /** The post as it stands on the service. */
  readFresh: () => Promise<GarageItem | undefined>;
  /**
   * A change met what somebody else has done; `newer` is missing when it could not be read. False leaves
   * the choice to the user.
   */
  onConflict: (newer: GarageItem | undefined) => Promise<boolean>;
  /** A change did not get through, or, as `isUnknown` says, nobody knows whether it did. */
  onFailure: (error: unknown, isUnknown: boolean) => void;
};

type Send = (revision: number) => Promise<GarageItem | undefined>;

/**
 * The changes of one post, which others change too. They show at once and are sent one after another,
 * each naming the revision known when its turn comes. A reply that got lost is looked for, a newer
 * version of somebody else's becomes a choice, and what did not get through waits for the next save.
 */
export function createPostWriter(
  item: GarageItem,
  { readFresh, onConflict, onFailure }: WriterOptions,
) {
  const store = createStore<EditState>(() => editStateOf(item));
  const { getState } = store;
  let lastId = 0;
  let turn: Promise<unknown> = Promise.resolve();
  /** What was sent without an answer that proves anything; the service may have it all the same. */
  let unanswered: GarageUpdate[] = [];

  const dispatch = (event: EditEvent) => store.setState(nextEditState(getState(), event), true);

  /** Resolves with the stored post, or with nothing when the change did not get through. */
  function write(patch: GarageUpdate, kind: Write['kind'], send: Send) {
    const id = ++lastId;
    dispatch({ type: 'written', write: { id, patch, kind } });
    // A conflict of an earlier write takes those behind it out of the line.
    const isWaiting = () => getState().writes.some((each) => each.id === id);
    const result = turn.then(() => (isWaiting() ? attempt({ id, patch, kind }, send) : undefined));
    turn = result;
    return result;
  }

  async function attempt(
    write: Write,
    send: Send,
    isRepeated = false,
  ): Promise<GarageItem | undefined> {
    const { id, patch } = write;
    try {
      const saved = await send(getState().base.edit_rev);
      if (saved) unanswered = [];
      dispatch(saved ? { type: 'saved', id, item: saved } : { type: 'failed', id });
      return saved;
    } catch (error) {
      const conflict = garageConflict(error);
      const isUnknown = isOutcomeUnknown(error);
      const fresh = conflict || isUnknown ? await readFresh().catch(() => undefined) : undefined;
      if (fresh && isOwn(fresh, write)) {
        const isThere = isApplied(patch, fresh);
        if (isThere || conflict) unanswered = [];
        dispatch({ type: 'saved', id: isThere ? id : undefined, item: fresh });
        if (isThere) return fresh;
        if (conflict && !isRepeated) return attempt(write, send, true);
      }
      if (conflict && write.kind !== 'action') {
        if (!(await onConflict(fresh))) dispatch({ type: 'conflicted', id, ...conflict });
        return undefined;
      }
      // It can arrive later yet, whatever a look has shown.
      if (!isCancel(error) && clientErrorStatus(error) === undefined) unanswered.push(patch);
      dispatch({ type: 'failed', id });
      if (!isCancel(error)) onFailure(error, isUnknown && !fresh);
      return undefined;
    }
  }

  /**
   * Nobody else has changed the post. A request whose reply got lost has raised the revision all the
   * same, and the phone's own network code may send one a second time.
   */
  const isOwn = (fresh: GarageItem, { kind, patch }: Write) =>
    kind === 'keep'
      ? isApplied(patch, fresh)
      : isOwnVersion(fresh, getState().base, [...unanswered, patch]);

  /** Nothing is on its way any more. */
  async function untilIdle() {
    let last: unknown;
    while (last !== turn) {
      last = turn;
      await turn;
    }
  }

  return {
    store,
    write,
    untilIdle,
    isIdle: () => getState().writes.length === 0,

    /** See `editedItem`. */
    getItem: () => editedItem(getState()),
    getRevision: () => getState().base.edit_rev,
    /** All changes that the service is not known to have. */
    getPending: () => pendingChanges(getState()),

    /** The post as it came from the service or from a list. */
    receive: (item: GarageItem, isUntouched: boolean) =>
      dispatch({ type: 'received', item, isUntouched }),

    /** The post as a write of the user's made elsewhere has left it. */
    acknowledge: (saved: GarageItem) => dispatch({ type: 'saved', item: saved }),

    /** Edits that an earlier run of the app has left, and the version that they began from. */
    restore: (base: GarageItem, changes: GarageUpdate) =>
      dispatch({ type: 'restored', base, changes }),

    /** The newer version takes the place of the user's edits. */
    replace: (newer: GarageItem) => store.setState(editStateOf(newer), true),

    /** The edits of a conflict wait for the next save. */
    putOff: () => dispatch({ type: 'putOff' }),

    /** The user has given up what is not on its way. */
    drop: () => dispatch({ type: 'dropped' }),
  };
}
