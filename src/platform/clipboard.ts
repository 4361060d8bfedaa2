import * as Clipboard from 'expo-clipboard';

export const hasClipboardText = (): Promise<boolean> => Clipboard.hasStringAsync();

export const readClipboard = (): Promise<string> => Clipboard.getStringAsync();

export async function writeClipboard(text: string): Promise<void> {
  const isWritten = await Clipboard.setStringAsync(text);
  if (!isWritten) throw new Error('The clipboard refused the text');
}

/** Removes saved keys from the clipboard, where other apps could read them. What was copied since stays. */
export async function deleteCopiedKeys(keys: string[]): Promise<void> {
  const saved = keys.map((key) => key.trim()).filter(Boolean);
  // Android tells the user of each look at the clipboard.
  if (saved.length === 0) return;
  try {
    const copied = await readClipboard();
    if (saved.some((key) => copied.includes(key))) await writeClipboard('');
  } catch {
    // Not worth an error message: the key itself is saved.
  }
}
