import { type QueryKey, useMutation, useQuery, useQueryClient } from '@tanstack/react-query';
import { isCancel } from 'axios';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { api } from '@/core/service/api';
import {
  type ApproveRequest,
  type ApproveResponse,
  type QueuedVkPost,
  type VkPostAction,
  vkPostId,
} from '@/records/vkQueue';
import { toast } from '@/ui/toast';
import { putBack } from './garageListChange';
import { useGarageScope } from './scope/GarageScopeContext';
import { PERSONAL_SCOPE, scopeKey } from './scope/garageScope';
import { useGarageApi } from './useGarageApi';

export const VK_SUGGESTED_KEY = ['vk-suggested'] as const;
export const VK_POSTPONED_KEY = ['vk-postponed', scopeKey(PERSONAL_SCOPE)] as const;

const APPROVE_TIMEOUT = 180_000;

export type VkPostRef = { owner_id: number; post_id: number };

/** Posts that visitors suggested to the user's communities. */
export function useVkSuggested(enabled = true) {
  return useQuery({
    queryKey: VK_SUGGESTED_KEY,
    queryFn: async () => (await api.get<QueuedVkPost[]>('/vk/suggested')).data,
    enabled,
    retry: 1,
    meta: { silent: true },
  });
}

/** Posts that VK itself will publish, of the garage in force. */
export function useVkPostponed(enabled = true) {
  const garage = useGarageApi();
  return useQuery({
    queryKey: ['vk-postponed', scopeKey(useGarageScope())],
    queryFn: () => garage.postponed(),
    enabled,
    retry: 1,
    meta: { silent: true },
  });
}

const addressOf = ({ owner_id, post_id }: VkPostRef) => `/vk/${owner_id}/${post_id}`;
const removePost = async (post: VkPostRef) => {
  await api.delete(addressOf(post));
};

type VkPostWrite<Reply, Input> = {
  mutationFn: (input: Input) => Promise<Reply>;
  /** The list that the post leaves at once. */
  leaves?: QueryKey;
  renews: QueryKey[];
  success?: (reply: Reply, input: Input) => string | undefined;
  failure?: (error: Error) => string;
};

function useVkPostWrite<Reply, Input extends VkPostRef>({
  mutationFn,
  leaves,
  renews,
  success,
  failure,
}: VkPostWrite<Reply, Input>) {
  const client = useQueryClient();
  return useMutation({
    mutationFn,
    onMutate: async (input: Input) => {
      if (!leaves) return;
      await client.cancelQueries({ queryKey: leaves });
      const before = client.getQueryData<QueuedVkPost[]>(leaves);
      client.setQueryData<QueuedVkPost[]>(leaves, (list) =>
        list?.filter((post) => !isIt(post, input)),
      );
      return before;
    },
    onSuccess: (reply, input) => {
      const text = success?.(reply, input);
      if (text) toast.success(text);
    },
    onError: (error, input, before) => {
      if (leaves && before) {
        client.setQueryData<QueuedVkPost[]>(
          leaves,
          (list) =>
            list &&
            putBack(list, before, {
              keyOf: vkPostId,
              isMissing: (post) => isIt(post, input) && !list.some((each) => isIt(each, input)),
            }),
        );
      }
      if (failure && !isCancel(error)) toast.error(failure(error));
    },
    onSettled: () => {
      for (const queryKey of renews) void client.invalidateQueries({ queryKey });
    },
  });
}

const isIt = (post: QueuedVkPost, { owner_id, post_id }: VkPostRef) =>
  post.owner_id === owner_id && post.vk_id === post_id;

export type VkApproval = VkPostRef & {
  [K in keyof ApproveRequest]?: NonNullable<ApproveRequest[K]>;
};

/** What is left out stays as it was suggested; without a date the post goes out at once. */
function approvalBody({ publish_date, signed, text, attachments, story }: VkApproval) {
  return { publish_date: publish_date || undefined, signed, text, attachments, story };
}

function approvalText(reply: ApproveResponse, { publish_date, story }: VkApproval) {
  if (publish_date) return 'Пост запланирован';
  if (!story || !reply.story) return 'Пост одобрен и опубликован';
  // The screen itself tells about a story that failed.
  return reply.story.ok ? 'Пост и история опубликованы' : undefined;
}

export function useApproveVkPost() {
  return useVkPostWrite({
    mutationFn: async (approval: VkApproval) => {
      const config = { timeout: APPROVE_TIMEOUT };
      const address = `${addressOf(approval)}/approve`;
      return (await api.post<ApproveResponse>(address, approvalBody(approval), config)).data;
    },
    leaves: VK_SUGGESTED_KEY,
    renews: [VK_SUGGESTED_KEY, VK_POSTPONED_KEY],
    success: approvalText,
    failure: extractErrorMessage,
  });
}

export function useRejectVkPost() {
  return useVkPostWrite({
    mutationFn: removePost,
    leaves: VK_SUGGESTED_KEY,
    renews: [VK_SUGGESTED_KEY],
    success: () => 'Предложенный пост отклонён',
    failure: () => 'Не удалось отклонить пост',
  });
}

/** For a screen that tells the outcome itself. */
export function useRejectVkPostSilent() {
  return useVkPostWrite({
    mutationFn: removePost,
    leaves: VK_SUGGESTED_KEY,
    renews: [VK_SUGGESTED_KEY],
  });
}

export function useDeleteVkPost() {
  return useVkPostWrite({
    mutationFn: removePost,
    leaves: VK_POSTPONED_KEY,
    renews: [VK_POSTPONED_KEY],
    success: () => 'Отложенный пост удалён',
    failure: () => 'Не удалось удалить отложенный пост',
  });
}

export function useEditVkPost() {
  return useVkPostWrite({
    mutationFn: async ({ body, ...post }: VkPostRef & { body: VkPostAction }) => {
      await api.patch(addressOf(post), body);
    },
    renews: [VK_POSTPONED_KEY, VK_SUGGESTED_KEY],
    success: () => 'Пост отредактирован',
    failure: () => 'Не удалось отредактировать пост',
  });
}
