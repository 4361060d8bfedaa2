import { toast } from '@/core/toast';
import { copyOwnText } from './copyOwnText';

/**
 * For a save that fails because somebody has deleted the record. The text can't be saved any more, so it is copied
 * to the clipboard before the editor closes, and a toast says so.
 */
export async function copyTextOfDeletedRecord(
  what: string,
  written = '',
  next = 'новый пост',
): Promise<void> {
  // An empty text would only replace what the user may have copied himself.
  const isCopied =
    written.trim() !== '' &&
    (await copyOwnText(written).then(
      () => true,
      () => false,
    ));
  toast.error(isCopied ? `${what}. Ваш текст скопирован: вставьте его в ${next}` : what);
}
