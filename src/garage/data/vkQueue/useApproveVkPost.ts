import { useMutation, useQueryClient } from '@tanstack/react-query';
import { api } from '@/core/api/api';
import { clientErrorStatus, isOutcomeUnknown } from '@/core/api/outcome';
import { createVkProxyApi } from '@/core/api/vkProxy';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { tellError } from '@/core/errors/tellError';
import { toast } from '@/core/toast';
import { copyTextOfDeletedRecord } from '@/drafts/copyTextOfDeletedRecord';
import { refetchWalls } from '@/post/lastPost/refetchWalls';
import {
  type ApproveRequest,
  type ApproveResponse,
  ApproveResponseSchema,
  type QueuedVkPost,
} from '@/records/posts/vkQueue';
import { WallPostSchema } from '@/records/vk/vk';
import { readVkItems } from '@/vk/vkPages';
import { PUBLISH_UNKNOWN_TEXT } from '../writes/publishPost';
import {
  getQueuedPostPath,
  isQueuedPost,
  removeFromQueue,
  SUGGESTED_QUEUE,
  type VkPostRef,
} from './removeFromQueue';
import { VK_POSTPONED_KEY, VK_SUGGESTED_KEY } from './vkQueue';

const APPROVE_TIMEOUT = 180_000;

export type VkApproval = VkPostRef & {
  [K in keyof ApproveRequest]?: NonNullable<ApproveRequest[K]>;
};

/** Fields left out stay as suggested; without a date the post is published at once. */
function approvalBody({ publish_date, signed, text, attachments, story }: VkApproval) {
  return { publish_date: publish_date || undefined, signed, text, attachments, story };
}

function approvalText(reply: ApproveResponse, { publish_date, story }: VkApproval) {
  if (publish_date) return 'Пост запланирован';
  if (!story || !reply.story) return 'Пост одобрен и опубликован';
  // The screen itself tells about a story that failed.
  return reply.story.ok ? 'Пост и история опубликованы' : undefined;
}

async function isOnWall({ owner_id }: VkPostRef, text: string): Promise<boolean> {
  const reply = await createVkProxyApi('admin')
    .call('wall.get', { owner_id, count: 20 })
    .catch(() => ({ items: [] }));
  return readVkItems(reply, WallPostSchema).items.some((post) => post.text === text);
}

export function useApproveVkPost() {
  const client = useQueryClient();
  return useMutation({
    mutationFn: (approval: VkApproval) => {
      const config = { timeout: APPROVE_TIMEOUT };
      const address = `${getQueuedPostPath(approval)}/approve`;
      const suggested = client
        .getQueryData<QueuedVkPost[]>(VK_SUGGESTED_KEY)
        ?.find((each) => isQueuedPost(each, approval));
      const text = approval.text ?? suggested?.text;
      return removeFromQueue<ApproveResponse>(client, approval, SUGGESTED_QUEUE, {
        write: async () => (await api.post(address, approvalBody(approval), config)).data,
        done: ApproveResponseSchema.parse({}),
        isSlow: true,
      }).catch(async (error) => {
        // The post has left VK's queue. An earlier press, or a colleague, may have published it.
        const isGone = clientErrorStatus(error) === 404 && !approval.publish_date;
        if (!isGone || !text || !(await isOnWall(approval, text))) throw error;
        return ApproveResponseSchema.parse({});
      });
    },
    onSuccess: (reply, approval) => {
      const text = approvalText(reply, approval);
      if (text) toast.success(text);
    },
    onError(error, { text }) {
      if (clientErrorStatus(error) === 404)
        void copyTextOfDeletedRecord(extractErrorMessage(error), text);
      else if (isOutcomeUnknown(error)) toast.error(PUBLISH_UNKNOWN_TEXT);
      else tellError(error);
    },
    onSettled: () => {
      void client.invalidateQueries({ queryKey: VK_POSTPONED_KEY });
      refetchWalls(client);
    },
  });
}
