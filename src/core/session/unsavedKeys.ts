import { deleteDeviceItem, deviceKeys } from '@/platform/store/deviceStore';
import { deleteSecureItem } from '@/platform/store/secureStore';
import { accountIdentity } from './accountIdentity';
import { captureAccountSession } from './accountSession';
import { useAuth } from './useAuth';

const prefix = 'unsaved:';

/**
 * Where the account that is signed in keeps unsaved work on this device, in the plain store. It belongs to
 * the person: it is found again after the service has ended the sign-in and the same person has signed in,
 * and without any network. It goes when that person signs out by choice, with what lies under the same key in
 * secure storage; what else belongs to it, such as files, is deleted in `onUnsavedForgotten`.
 *
 * Take the key while the account is current and keep it: it is a plain text.
 */
export function unsavedKey(base: string): string {
  return `${prefix}${base}:${ownerOf(useAuth.getState().accessToken)}`;
}

const ownerOf = (accessToken: string | null) =>
  accountIdentity(accessToken) ?? captureAccountSession().id;

export const isUnsavedKey = (key: string) => key.startsWith(prefix);

type Cleaner = (keys: readonly string[]) => Promise<unknown>;
const cleaners = new Set<Cleaner>();

/** Gets the keys whose items are about to be deleted, perhaps none, and is waited for. */
export function onUnsavedForgotten(cleaner: Cleaner): () => void {
  cleaners.add(cleaner);
  return () => {
    cleaners.delete(cleaner);
  };
}

/** Where the account behind the token has left unsaved work on this device. */
export async function unsavedKeysOf(accessToken: string | null): Promise<string[]> {
  const owner = accountIdentity(accessToken);
  if (!owner) return [];
  return (await deviceKeys()).filter((key) => isUnsavedKey(key) && key.endsWith(`:${owner}`));
}

/** Deletes all that the account behind the token has left unsaved on this device. */
export async function forgetUnsaved(accessToken: string | null): Promise<void> {
  const keys = await unsavedKeysOf(accessToken);
  await Promise.allSettled([...cleaners].map((clean) => clean(keys)));
  await Promise.all(keys.flatMap((key) => [deleteSecureItem(key), deleteDeviceItem(key)]));
}
