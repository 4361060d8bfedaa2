import {
  type QueryClient,
  type QueryKey,
  useMutation,
  useQuery,
  useQueryClient,
} from '@tanstack/react-query';
import { isCancel } from 'axios';
import { useWithWrites, writeAhead } from '@/core/cache/writeAhead';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { isSame } from '@/core/isSame';
import { api } from '@/core/service/api';
import { arrivedList } from '@/core/service/arrivals';
import { isOutcomeUnknown, refusalStatus, replyOrLook } from '@/core/service/outcome';
import { pollUntil } from '@/core/service/pollUntil';
import { createVkProxyApi } from '@/core/service/vkProxy';
import { toast } from '@/core/toast';
import { readQueuedPost } from '@/garage/data/api/replies';
import { useGarageApi } from '@/garage/data/api/useGarageApi';
import { useGarageScope } from '@/garage/data/scope/GarageScopeContext';
import { garageKey, PERSONAL_SCOPE, scopeKey } from '@/garage/data/scope/garageScope';
import { PUBLISH_UNKNOWN_TEXT } from '@/garage/data/writes/publishPost';
import {
  type ApproveRequest,
  type ApproveResponse,
  ApproveResponseSchema,
  type QueuedVkPost,
  type VkPostAction,
} from '@/records/posts/vkQueue';
import { WallPostSchema } from '@/records/vk/vk';
import { readVkItems } from '@/vk/vkPages';

export const VK_SUGGESTED_KEY = ['vk-suggested'] as const;
export const VK_POSTPONED_KEY = ['vk-postponed', scopeKey(PERSONAL_SCOPE)] as const;

const APPROVE_TIMEOUT = 180_000;

export type VkPostRef = { owner_id: number; post_id: number };

const loadSuggested = async () =>
  arrivedList((await api.get('/vk/suggested')).data, readQueuedPost);

/** Posts that visitors suggested to the user's communities. */
export function useVkSuggested(enabled = true) {
  const query = useQuery({
    queryKey: VK_SUGGESTED_KEY,
    queryFn: loadSuggested,
    enabled,
    retry: 1,
    meta: { silent: true },
  });
  return { ...query, data: useWithWrites(VK_SUGGESTED_KEY, query.data) };
}

/** Posts that VK itself will publish, of the garage in force. */
export function useVkPostponed(enabled = true) {
  const garage = useGarageApi();
  const queryKey = ['vk-postponed', scopeKey(useGarageScope())];
  const query = useQuery({
    queryKey,
    queryFn: () => garage.postponed(),
    enabled,
    retry: 1,
    meta: { silent: true },
  });
  return { ...query, data: useWithWrites(queryKey, query.data) };
}

const addressOf = ({ owner_id, post_id }: VkPostRef) => `/vk/${owner_id}/${post_id}`;
const isIt = (post: QueuedVkPost, { owner_id, post_id }: VkPostRef) =>
  post.owner_id === owner_id && post.vk_id === post_id;

/** Takes a post out of one of VK's queues. When the reply gets lost, the queue tells whether it has left. */
async function leaveQueue<Reply>(
  client: QueryClient,
  post: VkPostRef,
  queue: { key: QueryKey; load: () => Promise<QueuedVkPost[]> },
  { write, done, isSlow }: { write: () => Promise<Reply>; done: Reply; isSlow?: boolean },
): Promise<Reply> {
  const hasLeft = async () =>
    (await queue.load()).some((each) => isIt(each, post)) ? undefined : done;
  // The service may still be at it when the connection breaks: a post that is there proves nothing yet.
  const waitForIt = async (error: unknown) => {
    const outcome = await pollUntil(hasLeft, { everyMs: 2000, forMs: 10_000 });
    if (outcome === undefined) throw error;
    return outcome;
  };
  return writeAhead<QueuedVkPost[], Reply>(
    client,
    queue.key,
    (posts) => posts.filter((each) => !isIt(each, post)),
    () => replyOrLook(write(), isSlow ? waitForIt : hasLeft),
  );
}

const SUGGESTED = { key: VK_SUGGESTED_KEY, load: loadSuggested };

const tellFailure = (text: (error: Error) => string) => (error: Error) => {
  if (!isCancel(error)) toast.error(text(error));
};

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
      const address = `${addressOf(approval)}/approve`;
      const suggested = client
        .getQueryData<QueuedVkPost[]>(VK_SUGGESTED_KEY)
        ?.find((each) => isIt(each, approval));
      const text = approval.text ?? suggested?.text;
      return leaveQueue<ApproveResponse>(client, approval, SUGGESTED, {
        write: async () => (await api.post(address, approvalBody(approval), config)).data,
        done: ApproveResponseSchema.parse({}),
        isSlow: true,
      }).catch(async (error) => {
        // VK has it no longer: it may be out, by an earlier press or a colleague's.
        const isGone = refusalStatus(error) === 404 && !approval.publish_date;
        if (!isGone || !text || !(await isOnWall(approval, text))) throw error;
        return ApproveResponseSchema.parse({});
      });
    },
    onSuccess: (reply, approval) => {
      const text = approvalText(reply, approval);
      if (text) toast.success(text);
    },
    onError: tellFailure((error) =>
      isOutcomeUnknown(error) ? PUBLISH_UNKNOWN_TEXT : extractErrorMessage(error),
    ),
    onSettled: () => client.invalidateQueries({ queryKey: VK_POSTPONED_KEY }),
  });
}

/** For a screen that tells the outcome itself. */
export function useRejectVkPostSilent() {
  const client = useQueryClient();
  return useMutation({
    mutationFn: (post: VkPostRef) => leaveQueue(client, post, SUGGESTED, deletionOf(post)),
  });
}

export function useRejectVkPost() {
  const client = useQueryClient();
  return useMutation({
    mutationFn: (post: VkPostRef) => leaveQueue(client, post, SUGGESTED, deletionOf(post)),
    onSuccess: () => toast.success('Предложенный пост отклонён'),
    onError: tellFailure(() => 'Не удалось отклонить пост'),
  });
}

export function useDeleteVkPost() {
  const client = useQueryClient();
  const garage = useGarageApi(PERSONAL_SCOPE);
  const postponed = { key: VK_POSTPONED_KEY, load: () => garage.postponed() };
  return useMutation({
    mutationFn: (post: VkPostRef) => leaveQueue(client, post, postponed, deletionOf(post)),
    onSuccess: () => {
      toast.success('Отложенный пост удалён');
      void client.invalidateQueries({ queryKey: garageKey(PERSONAL_SCOPE) });
    },
    onError: tellFailure(() => 'Не удалось удалить отложенный пост'),
  });
}

const deletionOf = (post: VkPostRef) => ({
  write: async () => {
    await api.delete(addressOf(post));
    return true;
  },
  done: true,
});

const GONE_TEXT = 'Пост уже вышел или удалён в ВК. Обновите список';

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
    onError: tellFailure((error) =>
      refusalStatus(error) === 404 ? GONE_TEXT : 'Не удалось отредактировать пост',
    ),
    onSettled: () => {
      // A garage record can stand for the post.
      for (const queryKey of [VK_POSTPONED_KEY, VK_SUGGESTED_KEY, garageKey(PERSONAL_SCOPE)]) {
        void client.invalidateQueries({ queryKey });
      }
    },
  });
}
