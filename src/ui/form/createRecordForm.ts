import { isCancel } from 'axios';
import { createStore } from 'zustand/vanilla';
import { isOutcomeUnknown } from '@/core/api/writeOutcome';
import { isDeepEqual } from '@/core/isDeepEqual';
import type { Merge } from './mergeChanges';

/** A record with the user's changes, and the versions that they are based on. */
export type Edits<T> = {
  value: T;
  /** `bases[0]` is the record as last fetched, the others are saves whose outcome is unknown. */
  bases: readonly [T, ...T[]];
};

/** Saves the value, and resolves with the record as the service has it afterwards. */
export type SaveRecord<T> = (
  value: T,
  /** Applies the same changes to a newer record, for a save that fetches the record first. */
  onto: (record: T) => T,
) => Promise<T>;

type Host<T> = {
  save: SaveRecord<T>;
  merge: Merge<T>;
  /**
   * For a partial save: returns `value` without the fields that the user hasn't finished, which keep the values that
   * were `sent` last.
   */
  withoutUnfinished?: (value: T, sent: T) => T;
  /** `text` replaces the usual message, for a save that the user doesn't see as one of the whole record. */
  onSaved: (text?: string) => void;
  onFailed: (error: unknown) => void;
};

type SaveOptions<T> = {
  /** Saves only these fields, as for a switch that saves at once: the user's other edits wait. */
  fields?: readonly (keyof T)[];
  /** No toast on success, for a switch that saves at once. */
  isQuiet?: boolean;
  savedText?: string;
  /** Saves without the fields that the user hasn't finished, such as when he only presses a switch. */
  isPartial?: boolean;
};

export type Saving = 'no' | 'quietly' | 'aloud';

type FormState<T> = Edits<T> & {
  saving: Saving;
  /** During a save, the record as it will be after this and the queued one. */
  sent?: T;
};

/**
 * The state of a form for a record that other devices edit too. A refetch, a late reply or another device's change is
 * put into the form by a three-way merge, so that it never overwrites what the user has changed.
 */
export function createRecordForm<T extends object>(record: T, host: () => Host<T>) {
  const store = createStore<FormState<T>>(() => ({ value: record, bases: [record], saving: 'no' }));
  const { getState, setState } = store;
  const merge: Merge<T> = (...versions) => host().merge(...versions);
  let queuedSave: SaveOptions<T> | undefined;

  /** What a save sends: fields that it leaves out are as they were `lastSent`. */
  function getSent({ fields, isPartial = false }: SaveOptions<T>, lastSent: T): T {
    const { value } = getState();
    const finished = (isPartial && host().withoutUnfinished?.(value, lastSent)) || value;
    return fields ? { ...lastSent, ...pick(finished, fields) } : finished;
  }

  async function run(options: SaveOptions<T>) {
    const { isQuiet = false, savedText } = options;
    const { bases } = getState();
    const [base, ...unconfirmed] = bases;
    const sent = getSent(options, unconfirmed.at(-1) ?? base);
    setState({ saving: isQuiet ? 'quietly' : 'aloud', sent });
    try {
      const saved = await host().save(sent, (newer) => merge(sent, bases, newer));
      setState(({ value }) => ({ value: merge(value, [sent], saved), bases: [saved] }));
      if (!isQuiet) host().onSaved(savedText);
    } catch (error) {
      // A sign-out cancels the queued save too.
      if (isCancel(error)) queuedSave = undefined;
      // The queued save sends the same changes again, and will tell its own outcome.
      else if (queuedSave) queuedSave.isQuiet &&= isQuiet;
      else host().onFailed(error);
      if (isOutcomeUnknown(error)) setState({ bases: [base, ...unconfirmed, sent] });
    }
    setState({ saving: 'no', sent: undefined });
    const next = queuedSave;
    queuedSave = undefined;
    if (next) await save(next);
  }

  /** During a running save further ones are queued as a single save, which sends the form as it is by then. */
  async function save(options: SaveOptions<T> = {}): Promise<void> {
    const { fields, isQuiet = false, savedText, isPartial = false } = options;
    const { sent } = getState();
    if (sent) {
      const before = queuedSave ? queuedSave.fields : [];
      queuedSave = {
        fields: fields && before && [...before, ...fields],
        isQuiet: isQuiet && (queuedSave?.isQuiet ?? true),
        savedText: savedText ?? queuedSave?.savedText,
        isPartial: isPartial && (queuedSave?.isPartial ?? true),
      };
      setState({ sent: getSent(queuedSave, sent) });
    } else if (isChanged(getState())) await run(options);
    else if (!isQuiet) host().onSaved(savedText);
  }

  return {
    store,
    save,

    change(change: Partial<T> | ((value: T) => Partial<T>)) {
      setState(({ value }) => ({
        value: { ...value, ...(typeof change === 'function' ? change(value) : change) },
      }));
    },

    /**
     * Merges a newly fetched record into the form. Not during a save, whose reply will be newer. `isUnconfirmed`: the
     * service hasn't sent it so, and it can't tell what became of a save.
     */
    updateRecord(newer: T, isUnconfirmed = false) {
      const { value, bases, saving } = getState();
      const isKnown = bases.length === 1 && isDeepEqual(newer, bases[0]);
      if (saving !== 'no' || isKnown || (isUnconfirmed && bases.length > 1)) return;
      setState({ value: merge(value, bases, newer), bases: [newer] });
    },

    /** Merges stored edits into the form, and keeps what the user has changed since it was opened. */
    restore(stored: Edits<T>) {
      const { value, bases } = getState();
      const restored = merge(stored.value, stored.bases, bases[0]);
      setState({ value: merge(value, bases, restored) });
    },

    /** True when there are changes that aren't being saved. */
    hasUnsent() {
      const { sent, ...edits } = getState();
      return sent ? !isDeepEqual(edits.value, sent) : isChanged(edits);
    },

    /** Discards the user's changes, except those that are being saved. */
    discard() {
      setState(({ bases: [base], sent }) =>
        sent ? { value: sent } : { value: base, bases: [base] },
      );
    },
  };
}

const pick = <T extends object>(value: T, fields: readonly (keyof T)[]) =>
  Object.fromEntries(fields.map((name) => [name, value[name]])) as Partial<T>;

export function isChanged<T extends object>({ value, bases }: Edits<T>): boolean {
  return bases.some((base) => !isDeepEqual(value, base));
}
