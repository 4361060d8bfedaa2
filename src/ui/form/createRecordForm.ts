import { CanceledError, isCancel } from 'axios';
import { createStore } from 'zustand/vanilla';
import { isOutcomeUnknown } from '@/core/api/writeOutcome';
import { isDeepEqual } from '@/core/isDeepEqual';
import type { Merge } from './mergeChanges';

/** A record with the user's changes, and the versions that they are based on. */
export type Edits<T> = {
  value: T;
  /** `bases[0]` is the record as last fetched, the others are saves whose outcome is unknown. */
  bases: readonly [T, ...T[]];
  /** Names of what the value would replace although others have changed it since: a save asks first. */
  replaced?: readonly string[];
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
  /** Names what differs between two versions. Without it a save replaces what others have changed, and doesn't ask. */
  nameChanges?: (one: T, other: T) => string[];
  confirmReplacing: (names: readonly string[]) => Promise<boolean>;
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
  const nameChanges = (one: T, other: T) => host().nameChanges?.(one, other) ?? [];
  let queuedSave: SaveOptions<T> | undefined;

  /** Names what others have changed since `bases`, and `merged` doesn't have: their changes would change it once more. */
  function findReplaced(merged: T, bases: readonly T[], theirs: T): string[] {
    if (isDeepEqual(merged, theirs)) return [];
    const [first = [], ...others] = bases.map((base) =>
      nameChanges(merge(theirs, [base], merged), merged),
    );
    return first.filter((name) => others.every((names) => names.includes(name)));
  }

  function putOnto(newer: T, { value, bases, replaced = [] }: Edits<T>): Edits<T> {
    const merged = merge(value, bases, newer);
    const found = findReplaced(merged, bases, newer);
    return { value: merged, bases: [newer], replaced: [...new Set([...replaced, ...found])] };
  }

  /** What a save sends: fields that it leaves out are as they were `lastSent`. */
  function getSent({ fields, isPartial = false }: SaveOptions<T>, lastSent: T): T {
    const { value } = getState();
    const finished = (isPartial && host().withoutUnfinished?.(value, lastSent)) || value;
    return fields ? { ...lastSent, ...pick(finished, fields) } : finished;
  }

  /**
   * Asks before a save replaces what others have changed. Perhaps only the save itself finds `more` of that, in a record
   * that is `newest`.
   */
  async function saveAgreed(
    sent: T,
    bases: Edits<T>['bases'],
    found: readonly string[],
    agreed: readonly string[] = [],
    newest?: T,
  ): Promise<T> {
    if (found.length > 0 && !(await host().confirmReplacing(found))) {
      // Whoever then gives up his edits must see what the others have saved.
      if (newest) setState((edits) => putOnto(newest, edits));
      throw DECLINED;
    }
    const known = [...agreed, ...found];
    setState(({ replaced = [] }) => ({
      replaced: replaced.filter((name) => !known.includes(name)),
    }));
    let more: string[] = [];
    let isSaved = false;
    let latest: T | undefined;
    try {
      const saved = await host().save(sent, (newer) => {
        latest = newer;
        const merged = merge(sent, bases, newer);
        if (!isSaved)
          more = findReplaced(merged, bases, newer).filter((each) => !known.includes(each));
        if (more.length > 0) throw new Error('The user has to agree first');
        return merged;
      });
      // From here on it only repeats what the user has agreed to.
      isSaved = true;
      return saved;
    } catch (error) {
      if (more.length === 0) throw error;
      return saveAgreed(sent, bases, more, known, latest);
    }
  }

  async function run(options: SaveOptions<T>) {
    const { isQuiet = false, savedText } = options;
    const { bases, replaced = [] } = getState();
    const [base, ...unconfirmed] = bases;
    const sent = getSent(options, unconfirmed.at(-1) ?? base);
    setState({ saving: isQuiet ? 'quietly' : 'aloud', sent });
    try {
      const edited = nameChanges(sent, base);
      const found = replaced.filter((name) => edited.includes(name));
      const saved = await saveAgreed(sent, bases, found);
      setState((edits) => {
        const { replaced = [], ...rest } = putOnto(saved, { ...edits, bases: [sent] });
        // Where this save has changed something, another value is the service's form of it, such as a trimmed text.
        return { ...rest, replaced: replaced.filter((name) => !edited.includes(name)) };
      });
      if (!isQuiet) host().onSaved(savedText);
    } catch (error) {
      // A sign-out cancels the queued save too. Who keeps others' changes still wants the switch that he has pressed.
      if (isCancel(error))
        queuedSave = error === DECLINED && queuedSave?.fields ? queuedSave : undefined;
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
      const { saving, sent: _, ...edits } = getState();
      const { bases } = edits;
      const isKnown = bases.length === 1 && isDeepEqual(newer, bases[0]);
      if (saving !== 'no' || isKnown || (isUnconfirmed && bases.length > 1)) return;
      setState(putOnto(newer, edits));
    },

    /** Merges stored edits into the form, and keeps what the user has changed since it was opened. */
    restore(stored: Edits<T>) {
      const { value, bases } = getState();
      const restored = putOnto(bases[0], stored);
      setState({ value: merge(value, bases, restored.value), replaced: restored.replaced });
    },

    /** True when there are changes that aren't being saved. */
    hasUnsent() {
      const { sent, ...edits } = getState();
      return sent ? !isDeepEqual(edits.value, sent) : isChanged(edits);
    },

    /** Discards the user's changes, except those that are being saved. */
    discard() {
      setState(({ bases: [base], sent, replaced = [] }) => {
        const edited = sent ? nameChanges(sent, base) : [];
        return {
          ...(sent ? { value: sent } : { value: base, bases: [base] }),
          replaced: replaced.filter((name) => edited.includes(name)),
        };
      });
    },
  };
}

/** The user keeps what others have changed. */
const DECLINED = new CanceledError('Changed meanwhile');

const pick = <T extends object>(value: T, fields: readonly (keyof T)[]) =>
  Object.fromEntries(fields.map((name) => [name, value[name]])) as Partial<T>;

export function isChanged<T extends object>({ value, bases }: Edits<T>): boolean {
  return bases.some((base) => !isDeepEqual(value, base));
}
