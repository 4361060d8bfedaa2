import { deleteDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';
import { runSerially } from '@/platform/store/runSerially';
import { deleteSecureItem, getSecureItem, setSecureItem } from '@/platform/store/secureStore';
import type { Edits } from '@/ui/form/createRecordForm';
import type { DraftKind } from './draftKinds';
import { accountDraftStore } from './draftStore';
import type { EditsStorage } from './usePersistedRecordEdits';

type Writing<T> = {
  toText: (edits: Edits<T>) => string;
  fromText: (text: string) => Edits<T> | undefined;
};

/**
 * Stores the edits of a record that has keys or passwords, encrypted. The plain store only gets a marker under the
 * same key, by which a sign-out finds and deletes them.
 */
export function createSecureEditsStorage<T>(
  kind: DraftKind,
  { toText, fromText }: Writing<T> = {
    toText: ({ value, bases }) => JSON.stringify({ value, bases }),
    fromText: JSON.parse,
  },
): EditsStorage<T> {
  const { key, isCurrent } = accountDraftStore(kind);
  // A queue of its own, because the secure store uses the key itself for its queue.
  const inOrder = (steps: () => Promise<void>) => runSerially(`${key} edits`, steps);
  return {
    key,
    async read() {
      const text = await getSecureItem(key);
      return text ? fromText(text) : undefined;
    },
    save: (edits) =>
      inOrder(async () => {
        if (isCurrent()) await setDeviceItem(key, 'kept securely');
        // Checked again: the user may have signed out meanwhile, which deletes all drafts.
        if (isCurrent()) await setSecureItem(key, toText(edits));
      }),
    delete: () =>
      inOrder(async () => {
        await deleteSecureItem(key);
        await deleteDeviceItem(key);
      }),
    pauseMs: 1000,
  };
}
