import { isCancel } from 'axios';
import { createStore } from 'zustand/vanilla';
import { isOutcomeUnknown } from '@/core/api/outcome';
import { isDeepEqual } from '@/core/isDeepEqual';
import type { Merge } from './mergeChanges';

/** What the user has made of a record, and what it was made from. */
export type Edits<T> = {
  value: T;
  /** The record as last read; behind it what was sent since without a sure answer. */
  bases: readonly [T, ...T[]];
};

/** Sends the value, and resolves with the record as it is then. */
export type SaveRecord<T> = (
  value: T,
  /** Lays the same changes over a newer record, for a save that reads before it writes. */
  onto: (record: T) => T,
) => Promise<T>;

type Handlers<T> = {
  save: SaveRecord<T>;
  merge: Merge<T>;
  /** What a save of something else sends of `value`; all that it holds back is as it was `sent` last. */
  withoutUnfinished?: (value: T, sent: T) => T;
  /** `text` says what was done, where the record as a whole is not what the user thinks of. */
  onSaved: (text?: string) => void;
  onFailed: (error: unknown) => void;
};

type SaveOptions = {
  /** A success is not announced, as for a switch that saves at once. */
  isQuiet?: boolean;
  savedText?: string;
  /** The user saves one thing, and has not said that the rest is done. */
  isPartial?: boolean;
};

export type Saving = 'no' | 'quietly' | 'aloud';

/**
 * The one editable copy of a record. Whatever reaches it late, a reload, a reply or another device's
 * change, takes away nothing that the user has changed since.
 */
export function createRecordForm<T extends object>(record: T, handlers: () => Handlers<T>) {
  const store = createStore<Edits<T> & { saving: Saving }>(() => ({
    value: record,
    bases: [record],
    saving: 'no',
  }));
  const { getState, setState } = store;
  const merge: Merge<T> = (...versions) => handlers().merge(...versions);
  let due: SaveOptions | undefined;

  async function run({ isQuiet = false, savedText, isPartial = false }: SaveOptions) {
    const { value, bases } = getState();
    const [base, ...doubtful] = bases;
    const sent =
      (isPartial && handlers().withoutUnfinished?.(value, doubtful.at(-1) ?? base)) || value;
    setState({ saving: isQuiet ? 'quietly' : 'aloud' });
    try {
      const saved = await handlers().save(sent, (newer) => merge(sent, bases, newer));
      setState(({ value }) => ({ value: merge(value, [sent], saved), bases: [saved] }));
      if (!isQuiet) handlers().onSaved(savedText);
    } catch (error) {
      // Nobody waits for the outcome any more.
      if (isCancel(error)) due = undefined;
      // The save that follows sends all of it again, and tells how that ended.
      else if (due) due.isQuiet &&= isQuiet;
      else handlers().onFailed(error);
      if (isOutcomeUnknown(error)) setState({ bases: [base, ...doubtful, sent] });
    }
    setState({ saving: 'no' });
    const next = due;
    due = undefined;
    if (next) await save(next);
  }

  /** While one save runs, all others become one that follows it, with the form as it is by then. */
  async function save(options: SaveOptions = {}): Promise<void> {
    const { isQuiet = false, savedText, isPartial = false } = options;
    if (getState().saving !== 'no') {
      due = {
        isQuiet: isQuiet && (due?.isQuiet ?? true),
        savedText: savedText ?? due?.savedText,
        isPartial: isPartial && (due?.isPartial ?? true),
      };
    } else if (isChanged(getState())) await run(options);
    else if (!isQuiet) handlers().onSaved(savedText);
  }

  return {
    store,
    save,

    change(change: Partial<T> | ((value: T) => Partial<T>)) {
      setState(({ value }) => ({
        value: { ...value, ...(typeof change === 'function' ? change(value) : change) },
      }));
    },

    /** Takes the record as it has just been read. While a save runs, its reply will be newer. */
    adopt(newer: T) {
      const { value, bases, saving } = getState();
      const isKnown = bases.length === 1 && isDeepEqual(newer, bases[0]);
      if (saving !== 'no' || isKnown) return;
      setState({ value: merge(value, bases, newer), bases: [newer] });
    },

    /** Brings back edits that were kept elsewhere; what was changed here meanwhile stays. */
    restore(kept: Edits<T>) {
      const { value, bases } = getState();
      const restored = merge(kept.value, kept.bases, bases[0]);
      setState({ value: merge(value, bases, restored) });
    },

    /** Gives the user's changes up. */
    reset() {
      setState(({ bases: [base] }) => ({ value: base, bases: [base] }));
    },
  };
}

export function isChanged<T extends object>({ value, bases }: Edits<T>): boolean {
  return bases.some((base) => !isDeepEqual(value, base));
}
