import * as Clipboard from 'expo-clipboard';

export const hasClipboardText = (): Promise<boolean> => Clipboard.hasStringAsync();

export const readClipboard = (): Promise<string> => Clipboard.getStringAsync();

export async function writeClipboard(text: string): Promise<void> {
  const isWritten = await Clipboard.setStringAsync(text);
  if (!isWritten) throw new Error('The clipboard refused the text');
}
