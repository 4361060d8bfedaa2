import * as SecureStore from 'expo-secure-store';
import { runSerially } from './runSerially';

// Keys of the secure store can only hold letters, digits, ".", "-" and "_"; the dot marks an escaped character.
function escapeKey(key: string): string {
  return key.replace(
    /[^A-Za-z0-9_-]/g,
    (char) => `.${char.charCodeAt(0).toString(16).padStart(4, '0')}`,
  );
}

export function getSecureItem(key: string): Promise<string | null> {
  return runSerially(key, () => SecureStore.getItemAsync(escapeKey(key)));
}

export function setSecureItem(key: string, value: string): Promise<void> {
  return runSerially(key, () => SecureStore.setItemAsync(escapeKey(key), value));
}

export function deleteSecureItem(key: string): Promise<void> {
  return runSerially(key, () => SecureStore.deleteItemAsync(escapeKey(key)));
}
