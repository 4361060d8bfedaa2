import { deleteDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';
import { runSerially } from '@/platform/store/runSerially';
import { deleteSecureItem, getSecureItem, setSecureItem } from '@/platform/store/secureStore';
import type { Edits } from '@/ui/form/createRecordForm';
import { accountDraftStore } from './accountDraftStore';
import type { UnsavedKind } from './unsavedKinds';
import type { EditsStorage } from './usePersistedRecordEdits';

type Writing<T> = {
  toText: (edits: Edits<T>) => string;
  fromText: (text: string) => Edits<T> | undefined;
};

/**
 * For a record with keys and passwords. Only a sign of its edits stands in the plain store, where unsaved
 * work is looked for.
 */
export function createSecureEditsStorage<T>(
  kind: UnsavedKind,
  { toText, fromText }: Writing<T> = {
    toText: ({ value, bases }) => JSON.stringify({ value, bases }),
    fromText: JSON.parse,
  },
): EditsStorage<T> {
  const { key, isCurrent } = accountDraftStore(kind);
  // Secure storage takes its own turns by the key alone.
  const inOrder = (steps: () => Promise<void>) => runSerially(`${key} edits`, steps);
  return {
    key,
    async read() {
      const text = await getSecureItem(key);
      return text ? fromText(text) : undefined;
    },
    keep: (edits) =>
      inOrder(async () => {
        if (isCurrent()) await setDeviceItem(key, 'kept securely');
        // Whoever has signed out by choice leaves nothing behind.
        if (isCurrent()) await setSecureItem(key, toText(edits));
      }),
    drop: () =>
      inOrder(async () => {
        await deleteSecureItem(key);
        await deleteDeviceItem(key);
      }),
    pauseMs: 1000,
  };
}
