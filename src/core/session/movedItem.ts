import { deleteDeviceItem, getDeviceItem } from '@/platform/store/deviceStore';
import { deleteSecureItem, getSecureItem, setSecureItem } from '@/platform/store/secureStore';

/** Reads a secure item; one that an earlier version left in the plain store is moved over first. */
export async function readMovedSecureItem(key: string): Promise<string | null> {
  const secure = await getSecureItem(key);
  if (secure !== null) return secure;
  const plain = await getDeviceItem(key);
  if (plain === null) return null;
  await setSecureItem(key, plain);
  await deleteDeviceItem(key);
  return plain;
}

export async function deleteMovedSecureItem(key: string): Promise<void> {
  await Promise.all([deleteSecureItem(key), deleteDeviceItem(key)]);
}
