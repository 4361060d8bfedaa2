import { useQueryClient } from '@tanstack/react-query';
import { toast } from '@/core/toast';
import { showAlert } from '@/platform/dialogs/alert';
import { LAST_POST_TIME_PREFIX } from '@/post/lastPost/useLastPostTime';
import type { GarageItem } from '@/records/posts/garage';
import { quoteText } from '@/text/quoteText';
import { WALL_POSTS_PREFIX } from '@/vk/wallPost';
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

export function useSendGarageNow() {
  const client = useQueryClient();
  return useGaragePublication({
    operation: 'sendNow',
    onSuccess(sent) {
      tellOutcome(sent);
      for (const queryKey of [WALL_POSTS_PREFIX, LAST_POST_TIME_PREFIX]) {
        void client.invalidateQueries({ queryKey });
      }
    },
  });
}
