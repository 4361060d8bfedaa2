import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { useStore } from 'zustand';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { captureAccountSession, isAccountSessionCurrent } from '@/core/session/accountSession';
import { dismissToast, toast } from '@/core/toast';
import { createRecordForm, isChanged, type SaveRecord } from '@/ui/form/createRecordForm';
import { type Merge, mergeChanges } from '@/ui/form/mergeChanges';
import { useInSight } from '@/ui/layout/useInSight';
import { showConfirm } from '@/ui/showConfirm';
import { type EditsDraft, usePersistedRecordEdits } from './usePersistedRecordEdits';

type Options<T> = {
  save: SaveRecord<T>;
  /** The unsaved edits are kept on the phone, and merged into the record when it is opened again. */
  draft: EditsDraft<T>;
  /** Replaces the default merge, for a record with lists whose entries are edited one by one. */
  merge?: Merge<T>;
  /** See `Host` of `createRecordForm`. */
  withoutUnfinished?: (value: T, sent: T) => T;
  /** See `Host` of `createRecordForm`. */
  nameChanges?: (one: T, other: T) => string[];
  savedText?: string;
  /** Returns the toast for a failed save; by default the service's own message. */
  errorText?: (error: unknown) => string;
  /** Names the record in that toast once the form is out of sight. */
  name?: string;
  /** The service hasn't sent `record` so: it is a copy, or shows changes that are still being saved. */
  isUnconfirmed?: boolean;
};

/**
 * A form for a record that other devices may edit at the same time: see `createRecordForm`. `record` is the fetched
 * one; `fetchedAt` must change with each fetch, also if the values are the same.
 */
export function useRecordForm<T extends object>(
  record: T,
  {
    save,
    draft,
    merge = mergeChanges,
    withoutUnfinished,
    nameChanges,
    savedText = 'Сохранено',
    errorText = extractErrorMessage,
    name,
    isUnconfirmed,
  }: Options<T>,
  fetchedAt?: number,
) {
  const isInSight = useInSight();
  const failure = useRef('');
  const host = {
    save,
    merge,
    withoutUnfinished,
    nameChanges,
    async confirmReplacing(names: readonly string[]) {
      const session = captureAccountSession();
      const isAgreed = await showConfirm({
        title: `${name ?? 'Запись'} уже изменили`,
        message: `Пока ваши правки ждали, в другом месте изменили: ${names.join(', ')}. Заменить вашим вариантом?`,
        yes: 'Заменить',
        isDestructive: true,
      });
      // Otherwise they would be saved for whoever has signed in meanwhile.
      return isAgreed && isAccountSessionCurrent(session);
    },
    onSaved: (text = savedText) => toast.success(text),
    onFailed(error: unknown) {
      failure.current = name && !isInSight() ? `${name}. ${errorText(error)}` : errorText(error);
      toast.error(failure.current);
    },
  };
  const latest = useRef(host);
  useLayoutEffect(() => {
    latest.current = host;
  });
  const [form] = useState(() => createRecordForm(record, () => latest.current));
  const state = useStore(form.store);

  // biome-ignore lint/correctness/useExhaustiveDependencies: an equal record still confirms the outcome of a save.
  useEffect(
    () => form.updateRecord(record, isUnconfirmed),
    [form, record, isUnconfirmed, fetchedAt],
  );
  usePersistedRecordEdits(form, draft);

  const { value, saving } = state;
  const isUnsaved = isChanged(state);
  useEffect(() => {
    // A switch is saved without a word, and a save that had no reply may turn out to have arrived.
    if (!isUnsaved) dismissToast(failure.current);
  }, [isUnsaved]);
  return {
    ...form,
    value,
    saving,
    isSaving: saving !== 'no',
    isChanged: isUnsaved,
  };
}

export type RecordForm<T extends object> = ReturnType<typeof useRecordForm<T>>;
