import { toast } from '@/core/toast';
import { readClipboard } from '@/platform/clipboard';
import type { DraftText } from '@/post/textEditor/createDraftText';
import { sanitizeText } from '@/ui/format/sanitizeText';

/** Adds the clipboard's text to the end of the post, in a line of its own. */
export async function appendClipboard(text: DraftText): Promise<void> {
  try {
    const copied = await readClipboard();
    if (!copied) return toast.info('Скопируйте текст или ссылку');
    const clean = sanitizeText(copied);
    if (!clean) return toast.info('Текст из буфера содержит только мусор');
    text.edit((own) => own + (own && !own.endsWith('\n') ? '\n' : '') + clean);
  } catch {
    toast.error('Не удалось прочитать буфер обмена');
  }
}
