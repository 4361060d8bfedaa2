import { deleteDeviceItem, getDeviceItem } from '@/platform/store/deviceStore';
import { deleteSecureItem, getSecureItem, setSecureItem } from '@/platform/store/secureStore';

/** Reads a secure item, and first moves it from the plain store if an earlier version has left it there. */
export async function readMigratedSecureItem(key: string): Promise<string | null> {
  const secure = await getSecureItem(key);
  if (secure !== null) return secure;
  const plain = await getDeviceItem(key);
  if (plain === null) return null;
  await setSecureItem(key, plain);
  await deleteDeviceItem(key);
  return plain;
}

export async function deleteMigratedSecureItem(key: string): Promise<void> {
  await Promise.all([deleteSecureItem(key), deleteDeviceItem(key)]);
}
