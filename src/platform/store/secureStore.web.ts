/**
 * Keeps items in the browser's `localStorage`, under a prefix that sets them apart from its other
 * keys.
 */
const prefix = 'secure:';

export async function getSecureItem(key: string): Promise<string | null> {
  return localStorage.getItem(prefix + key);
}

export async function setSecureItem(key: string, value: string): Promise<void> {
  localStorage.setItem(prefix + key, value);
}

export async function deleteSecureItem(key: string): Promise<void> {
  localStorage.removeItem(prefix + key);
}
