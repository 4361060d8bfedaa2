/**
 * Keeps each text as a `localStorage` entry under a prefix; an absent one reads as undefined.
 */
const prefix = 'file:';

export async function readTextFile(name: string): Promise<string | undefined> {
  return localStorage.getItem(prefix + name) ?? undefined;
}

export async function writeTextFile(name: string, text: string): Promise<void> {
  localStorage.setItem(prefix + name, text);
}
