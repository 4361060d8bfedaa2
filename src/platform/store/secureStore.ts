import * as SecureStore from 'expo-secure-store';
import { runSerially } from './runSerially';

// The store takes letters, digits, ".", "-" and "_" only; the dot marks an escaped character.
function storedKey(key: string): string {
  return key.replace(
    /[^A-Za-z0-9_-]/g,
    (char) => `.${char.charCodeAt(0).toString(16).padStart(4, '0')}`,
  );
}

export function getSecureItem(key: string): Promise<string | null> {
  return runSerially(key, () => SecureStore.getItemAsync(storedKey(key)));
}

export function setSecureItem(key: string, value: string): Promise<void> {
  return runSerially(key, () => SecureStore.setItemAsync(storedKey(key), value));
}

export function deleteSecureItem(key: string): Promise<void> {
  return runSerially(key, () => SecureStore.deleteItemAsync(storedKey(key)));
}
