import { deleteDeviceItem, getDeviceKeys } from '@/platform/store/deviceStore';
import { deleteSecureItem } from '@/platform/store/secureStore';
import { accountIdentity } from './accountIdentity';
import { captureAccountSession } from './accountSession';
import { useAuth } from './useAuth';

const prefix = 'unsaved:';

/**
 * The storage key of a draft of the signed-in account, in the plain store. Unlike `accountStorageKey` it belongs
 * to the user, not to the session: when the service has ended the session, the draft is still there after the
 * next sign-in. A sign-out that the user has chosen deletes it, and what is in the secure store under the same
 * key; `beforeDeletingDrafts` deletes what else belongs to a draft, such as files.
 * For several drafts of one kind append `/` and an id of each.
 *
 * Call it while the account is signed in and keep the result.
 */
export function getDraftKey(base: string): string {
  return `${prefix}${base}:${getOwnerId(useAuth.getState().accessToken)}`;
}

const getOwnerId = (accessToken: string | null) =>
  accountIdentity(accessToken) ?? captureAccountSession().id;

export const isDraftKey = (key: string) => key.startsWith(prefix);

type Cleaner = (keys: readonly string[]) => Promise<unknown>;
const cleaners = new Set<Cleaner>();

/** Registers a function that runs before drafts are deleted. It gets their keys, perhaps none. */
export function beforeDeletingDrafts(cleaner: Cleaner): () => void {
  cleaners.add(cleaner);
  return () => {
    cleaners.delete(cleaner);
  };
}

/** The storage keys of all drafts of the token's account on this device. */
export async function findDraftKeys(accessToken: string | null): Promise<string[]> {
  const owner = accountIdentity(accessToken);
  if (!owner) return [];
  return (await getDeviceKeys()).filter(
    (key) => isDraftKey(key) && key.split('/')[0]?.endsWith(`:${owner}`),
  );
}

/** Deletes all drafts of the token's account on this device. */
export async function deleteDrafts(accessToken: string | null): Promise<void> {
  const keys = await findDraftKeys(accessToken);
  await Promise.allSettled([...cleaners].map((clean) => clean(keys)));
  await Promise.all(keys.flatMap((key) => [deleteSecureItem(key), deleteDeviceItem(key)]));
}
