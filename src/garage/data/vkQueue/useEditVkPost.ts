import { useMutation, useQueryClient } from '@tanstack/react-query';
import { isCancel } from 'axios';
import { isSame } from '@/core/isSame';
import { api } from '@/core/service/api';
import { refusalStatus, replyOrLook } from '@/core/service/outcome';
import { toast } from '@/core/toast';
import { tellGone } from '@/post/unsaved/tellGone';
import type { QueuedVkPost, VkPostAction } from '@/records/posts/vkQueue';
import { useGarageApi } from '../api/useGarageApi';
import { garageKey, PERSONAL_SCOPE } from '../scope/garageScope';
import { addressOf, isIt, type VkPostRef } from './leaveQueue';
import { VK_POSTPONED_KEY, VK_SUGGESTED_KEY } from './vkQueue';

export function useEditVkPost() {
  const client = useQueryClient();
  const garage = useGarageApi(PERSONAL_SCOPE);
  return useMutation({
    mutationFn: async ({ body, ...post }: VkPostRef & { body: VkPostAction }) => {
      const isAsSent = ({ text, date, attachments }: QueuedVkPost) =>
        (body.text === undefined || body.text === text) &&
        (!body.attachments ||
          isSame(
            body.attachments,
            attachments.map(({ vk_ref }) => vk_ref),
          )) &&
        (!body.publish_date || body.publish_date === Math.floor(Date.parse(date ?? '') / 1000));
      await replyOrLook<unknown>(
        api.patch(addressOf(post), body),
        async () =>
          (await garage.postponed()).some((each) => isIt(each, post) && isAsSent(each)) ||
          undefined,
      );
    },
    onSuccess: () => toast.success('Пост отредактирован'),
    onError(error, { body }) {
      if (refusalStatus(error) === 404)
        void tellGone('Пост уже вышел, удалён или перенесён в Гараж', body.text);
      else if (!isCancel(error)) toast.error('Не удалось отредактировать пост');
    },
    onSettled: () => {
      // A garage record can stand for the post.
      for (const queryKey of [VK_POSTPONED_KEY, VK_SUGGESTED_KEY, garageKey(PERSONAL_SCOPE)]) {
        void client.invalidateQueries({ queryKey });
      }
    },
  });
}
