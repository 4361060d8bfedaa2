import { toast } from '@/core/toast';
import { showAlert } from '@/platform/dialogs/alert';
import type { GarageItem } from '@/records/posts/garage';
import { quoteText } from '@/text/quoteText';
import { useGaragePublication } from './useGaragePublication';

function tellOutcome({ status, post_text, fail_reason, sent_to, publish_warning }: GarageItem) {
  if (status === 'failed') {
    const post = `Не отправлен пост ${quoteText(post_text)}`.trim();
    toast.error(fail_reason ? `${post}. ${fail_reason}` : post);
    return;
  }
  if (sent_to?.length) toast.success(`Пост размещён в: ${sent_to.join(', ')}`);
  if (publish_warning) showAlert('Пост вышел, но есть замечание', publish_warning);
}

export const useSendGarageNow = () =>
  useGaragePublication({ operation: 'sendNow', onSuccess: tellOutcome });
