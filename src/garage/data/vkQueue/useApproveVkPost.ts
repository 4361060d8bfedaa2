import { useMutation, useQueryClient } from '@tanstack/react-query';
import { api } from '@/core/api/api';
import { clientErrorStatus, isOutcomeUnknown } from '@/core/api/writeOutcome';
import { useActiveGroup } from '@/core/community/activeGroup';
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
import { useGarageApi } from '../api/useGarageApi';
import { PERSONAL_SCOPE } from '../scope/garageScope';
import { PUBLISH_UNKNOWN_TEXT } from '../writes/publishPost';
import { findStateAfterQueue } from './findStateAfterQueue';
import {
  getQueuedPostPath,
  removeFromQueue,
  SUGGESTED_QUEUE,
  type VkPostRef,
} from './removeFromQueue';
import { VK_POSTPONED_KEY } from './vkQueue';

const APPROVE_TIMEOUT = 180_000;

export type VkApproval = VkPostRef & {
  [K in keyof ApproveRequest]?: NonNullable<ApproveRequest[K]>;
};

/** Fields left out stay as suggested; without a date the post is published at once. */
function approvalBody({ publish_date, signed, text, attachments, story }: VkApproval) {
  return { publish_date: publish_date || undefined, signed, text, attachments, story };
}

function approvalText(reply: ApproveResponse, { story }: VkApproval) {
  if (reply.scheduled) return 'Пост запланирован';
  if (!story || !reply.story) return 'Пост одобрен и опубликован';
  // The screen itself tells about a story that failed.
  return reply.story.ok ? 'Пост и история опубликованы' : undefined;
}

/** The suggestion has left the queue, but not by this approval. */
class SuggestionGoneError extends Error {}

/** Finds out the outcome of an approval whose reply was lost. A colleague may have handled the post too. */
async function findApproved(
  queued: QueuedVkPost | undefined,
  text: string | undefined,
  loadPostponed: () => Promise<QueuedVkPost[]>,
): Promise<ApproveResponse | SuggestionGoneError> {
  const state = await findStateAfterQueue(queued, loadPostponed, text);
  if (state !== 'deleted') return ApproveResponseSchema.parse({ scheduled: state === 'planned' });
  const wasApprovedUnedited =
    text !== undefined &&
    text !== queued?.text &&
    (await findStateAfterQueue(queued, loadPostponed)) !== 'deleted';
  return new SuggestionGoneError(
    wasApprovedUnedited
      ? 'Этот пост уже опубликован или запланирован без ваших правок'
      : 'Предложение отклонили или удалили',
  );
}

export function useApproveVkPost() {
  const { nameIfElsewhere } = useActiveGroup();
  const client = useQueryClient();
  const garage = useGarageApi(PERSONAL_SCOPE);
  return useMutation({
    mutationFn: async (approval: VkApproval) => {
      const config = { timeout: APPROVE_TIMEOUT };
      const address = `${getQueuedPostPath(approval)}/approve`;
      const outcome = await removeFromQueue(client, approval, SUGGESTED_QUEUE, {
        write: async (): Promise<ApproveResponse | SuggestionGoneError> => {
          const { data } = await api.post(address, approvalBody(approval), config);
          return { ...data, scheduled: Boolean(approval.publish_date) };
        },
        findOutcome: (queued) => findApproved(queued, approval.text, () => garage.postponed()),
        isSlow: true,
      });
      if (outcome instanceof SuggestionGoneError) throw outcome;
      return outcome;
    },
    onSuccess: (reply, approval) => {
      const text = approvalText(reply, approval);
      if (text) toast.success(nameIfElsewhere(text, String(-approval.owner_id)));
    },
    onError(error, { text }) {
      if (error instanceof SuggestionGoneError || clientErrorStatus(error) === 404)
        void copyTextOfDeletedRecord(extractErrorMessage(error), text);
      else if (isOutcomeUnknown(error)) toast.error(PUBLISH_UNKNOWN_TEXT);
      else tellError(error, 'Предложенный пост не одобрен');
    },
    onSettled: () => {
      void client.invalidateQueries({ queryKey: VK_POSTPONED_KEY });
      refetchWalls(client);
    },
  });
}
