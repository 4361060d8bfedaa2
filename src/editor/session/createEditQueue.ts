import { isCancel } from 'axios';
import { createStore } from 'zustand/vanilla';
import { isOutcomeUnknown, wasRefused } from '@/core/api/writeOutcome';
import { garageConflict } from '@/core/errors/revisionConflict';
import { isApplied } from '@/garage/data/writes/garagePatch';
import type { GarageItem, GarageUpdate } from '@/records/posts/garage';
import {
  createEditState,
  type EditEvent,
  type EditState,
  editedItem,
  isOwnVersion,
  nextEditState,
  pendingChanges,
  type Write,
} from './editState';

export type EditQueueOptions = {
  update: (patch: GarageUpdate, revision: number) => Promise<GarageItem | undefined>;
  /** The post as it is on the service now. */
  fetchFresh: () => Promise<GarageItem | undefined>;
  /**
   * A change met a newer version of somebody else's; `newer` is missing when it could not be fetched.
   * Resolves with false to ask the user which version to keep.
   */
  onConflict: (newer: GarageItem | undefined) => Promise<boolean>;
  /** A change failed. `isUnknown`: it may have arrived all the same, and checking was impossible. */
  onFailure: (error: unknown, isUnknown: boolean, patch: GarageUpdate) => void;
};

type Send = (revision: number) => Promise<GarageItem | undefined>;

/**
 * The edits of one post on their way from its editor to the service, shown before they are saved. The requests
 * go through `writeItem`, like those of every other screen: it queues and verifies them. What this adds belongs to
 * the editor alone: a failed edit is retried with the next save, and a newer version of somebody else's is a
 * conflict for the user to resolve.
 */
export function createEditQueue(
  item: GarageItem,
  { update, fetchFresh, onConflict, onFailure }: EditQueueOptions,
) {
  const store = createStore<EditState>(() => createEditState(item));
  const { getState } = store;
  let lastId = 0;
  let queue: Promise<unknown> = Promise.resolve();
  /** Patches whose outcome is unknown: the service may have them. */
  let unconfirmed: GarageUpdate[] = [];

  const dispatch = (event: EditEvent) => store.setState(nextEditState(getState(), event), true);

  /** Resolves with the stored post, or with undefined when the change was not saved. */
  function write(
    patch: GarageUpdate,
    kind: Write['kind'],
    send: Send = (revision) => update(patch, revision),
  ) {
    const id = ++lastId;
    dispatch({ type: 'queued', write: { id, patch, kind } });
    // A conflict of an earlier write takes those behind it out of the queue.
    const isWaiting = () => getState().writes.some((each) => each.id === id);
    const result = queue.then(() => (isWaiting() ? attempt({ id, patch, kind }, send) : undefined));
    queue = result;
    return result;
  }

  async function attempt(
    write: Write,
    send: Send,
    isRetry = false,
  ): Promise<GarageItem | undefined> {
    const { id, patch } = write;
    try {
      const saved = await send(getState().base.edit_rev);
      if (saved) unconfirmed = [];
      dispatch(saved ? { type: 'saved', id, item: saved } : { type: 'failed', id });
      return saved;
    } catch (error) {
      const conflict = garageConflict(error);
      const isUnknown = isOutcomeUnknown(error);
      const fresh = conflict || isUnknown ? await fetchFresh().catch(() => undefined) : undefined;
      if (fresh && isOwn(fresh, write)) {
        const isStored = isApplied(patch, fresh);
        if (isStored || conflict) unconfirmed = [];
        dispatch({ type: 'saved', id: isStored ? id : undefined, item: fresh });
        if (isStored) return fresh;
        if (conflict && !isRetry) return attempt(write, send, true);
      }
      if (conflict && write.kind !== 'action') {
        if (!(await onConflict(fresh))) dispatch({ type: 'conflicted', id, ...conflict });
        return undefined;
      }
      // The request can still arrive later, although the post was fetched without the change.
      if (!isCancel(error) && !wasRefused(error)) unconfirmed.push(patch);
      dispatch({ type: 'failed', id });
      if (!isCancel(error)) onFailure(error, isUnknown && !fresh, patch);
      return undefined;
    }
  }

  /**
   * Whether the newer revision comes from the user's own writes. One whose reply was lost has raised it all
   * the same, and the phone's network code may send a request twice.
   */
  const isOwn = (fresh: GarageItem, { kind, patch }: Write) =>
    kind === 'overwrite'
      ? isApplied(patch, fresh)
      : isOwnVersion(fresh, getState().base, [...unconfirmed, patch]);

  /** Resolves when the queue is empty. */
  async function untilIdle() {
    let last: unknown;
    while (last !== queue) {
      last = queue;
      await queue;
    }
  }

  return {
    store,
    write,
    /** Saves the edits of a conflict over the newer version, which has this revision. */
    overwrite: (patch: GarageUpdate, revision: number) =>
      write(patch, 'overwrite', () => update(patch, revision)),
    untilIdle,
    isIdle: () => getState().writes.length === 0,

    getItem: () => editedItem(getState()),
    getRevision: () => getState().base.edit_rev,
    getPending: () => pendingChanges(getState()),

    /** Takes in the post as fetched from the service or shown in a list. */
    receive: (item: GarageItem, isUntouched: boolean) =>
      dispatch({ type: 'received', item, isUntouched }),

    /** Takes in the post after a write that went past this queue. */
    acknowledge: (saved: GarageItem) => dispatch({ type: 'saved', item: saved }),

    /** Adds edits from the device, with the version that they are based on. */
    restore: (base: GarageItem, changes: GarageUpdate) =>
      dispatch({ type: 'restored', base, changes }),

    /** The newer version takes the place of the user's edits. */
    replace: (newer: GarageItem) => store.setState(createEditState(newer), true),

    deferConflict: () => dispatch({ type: 'deferred' }),

    discardEdits: () => dispatch({ type: 'discarded' }),
  };
}
