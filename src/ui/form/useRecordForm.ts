import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { useStore } from 'zustand';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { toast } from '@/core/toast';
import { createRecordForm, isChanged, type SaveRecord } from './createRecordForm';
import { type Merge, mergeChanges } from './mergeChanges';

type Options<T> = {
  save: SaveRecord<T>;
  /** For a record that holds lists whose entries are edited one by one. */
  merge?: Merge<T>;
  /** Holds back what must wait for "Сохранить". */
  withoutUnfinished?: (value: T, sent: T) => T;
  savedText?: string;
  /** Says in a toast why a save failed, in place of the service's own words. */
  errorText?: (error: unknown) => string;
};

/**
 * The form of a record that the service keeps: the user's changes over the record as it is there now.
 * `record` is what was last read, `readAt` tells a repeated reading of the same values from the first.
 */
export function useRecordForm<T extends object>(
  record: T,
  {
    save,
    merge = mergeChanges,
    withoutUnfinished,
    savedText = 'Сохранено',
    errorText = extractErrorMessage,
  }: Options<T>,
  readAt?: number,
) {
  const handlers = {
    save,
    merge,
    withoutUnfinished,
    onSaved: (text = savedText) => toast.success(text),
    onFailed: (error: unknown) => toast.error(errorText(error)),
  };
  const latest = useRef(handlers);
  useLayoutEffect(() => {
    latest.current = handlers;
  });
  const [form] = useState(() => createRecordForm(record, () => latest.current));
  const state = useStore(form.store);

  // biome-ignore lint/correctness/useExhaustiveDependencies: a record read again may settle what was in doubt.
  useEffect(() => form.adopt(record), [form, record, readAt]);

  const { value, saving } = state;
  return { ...form, value, saving, isSaving: saving !== 'no', isChanged: isChanged(state) };
}

export type RecordForm<T extends object> = ReturnType<typeof useRecordForm<T>>;
