import { hasClipboardText, readClipboard } from '@/platform/clipboard';
import { sanitizeText } from '@/ui/text/sanitizeText';

/** For the paste button of a field. Without anything to paste the field stays as it is. */
export async function pasteInto(
  setField: (text: string) => void,
  normalize: (text: string) => string = (text) => text,
): Promise<void> {
  try {
    if (!(await hasClipboardText())) return;
    const text = sanitizeText(await readClipboard()).trim();
    const value = text && normalize(text);
    if (value) setField(value);
  } catch (error) {
    console.warn('Settings: clipboard paste failed', (error as Error).message);
  }
}
