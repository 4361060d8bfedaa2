import { toast } from '@/core/toast';
import { writeClipboard } from '@/platform/clipboard';

/**
 * For a save that finds nothing to save to. None can succeed any more, and leaving the editor would take the
 * user's words along, so they go to the clipboard.
 */
export async function copyTextOfDeletedRecord(
  what: string,
  written = '',
  next = 'новый пост',
): Promise<void> {
  // An empty text would only push out what the user may have put there himself.
  const isCopied =
    written.trim() !== '' &&
    (await writeClipboard(written).then(
      () => true,
      () => false,
    ));
  toast.error(isCopied ? `${what}. Ваш текст скопирован: вставьте его в ${next}` : what);
}
