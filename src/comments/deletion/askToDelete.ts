/*
 * Shows a system dialog that quotes the comment, runs the given deletion once it is confirmed, and
 * reports the result in a toast.
 */
import { isCancel } from 'axios';
import type { ShownComment } from '@/comments/card/ShownComment';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { showAlert } from '@/platform/dialogs/alert';
import { cutText } from '@/text/cutText';
import { parseContentText } from '@/text/parseContentText';
import { toast } from '@/ui/toast';

const QUOTED = 80;

/** Asks before a comment is deleted, and tells how it went. */
export function askToDelete({ author, text }: ShownComment, run: () => Promise<unknown>) {
  const words = parseContentText(text, QUOTED * 2)
    .map((part) => part.text)
    .join('');
  // The length is compared before trimming, so outer spaces count towards the 80.
  const quote = words.length > QUOTED ? `${cutText(words, QUOTED)}…` : words;
  // A comment without visible words, such as a lone sticker, is announced by its author only.
  const message = quote.trim() ? `${author.name}: «${quote.trim()}»` : author.name;
  const deleteIt = async () => {
    try {
      await run();
      toast.success('Комментарий удалён');
    } catch (error) {
      // A cancelled request is no failure to report, so it stays silent.
      if (!isCancel(error)) {
        toast.error(`Не удалось удалить комментарий. ${extractErrorMessage(error)}`);
      }
    }
  };
  showAlert('Удалить комментарий?', message, [
    { text: 'Отмена', style: 'cancel' },
    { text: 'Удалить', style: 'destructive', onPress: () => void deleteIt() },
  ]);
}
