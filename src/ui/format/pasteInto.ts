import { logFailure } from '@/core/errors/localLog';
import { toast } from '@/core/toast';
import { hasClipboardText, readClipboard } from '@/platform/clipboard';
import { sanitizeText } from '@/ui/format/sanitizeText';

/** Pastes the clipboard into a field. If it is empty, the field stays as it is and `nothingText` is shown. */
export async function pasteInto(
  setField: (text: string) => void,
  normalize: (text: string) => string = (text) => text,
  nothingText?: string,
): Promise<void> {
  try {
    const text = (await hasClipboardText()) && sanitizeText(await readClipboard()).trim();
    const value = text && normalize(text);
    if (value) setField(value);
    else if (nothingText) toast.info(nothingText);
  } catch (error) {
    logFailure('Settings: clipboard paste failed', error);
    if (nothingText) toast.error('Не удалось прочитать буфер обмена');
  }
}
