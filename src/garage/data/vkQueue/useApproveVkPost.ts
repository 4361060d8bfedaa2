/*
 * Publishes or schedules a suggested VK post, and works out what became of it when the reply does
 * not tell. The mutation gives removeFromQueue two functions: one lets the user confirm a
 * suggestion that has changed and then sends the approval, the other compares what is found after
 * the queue with what was asked for. Both can hand back a response, the second also a
 * SuggestionGoneError as a plain value, which is thrown once the removal has finished. The toasts
 * follow from that result, and the postponed queue and the walls are refetched either way.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query';
import { api } from '@/core/api/api';
import { confirmUnchanged } from '@/core/api/confirmUnchanged';
import { pollUntil } from '@/core/api/pollUntil';
import { clientErrorStatus, isOutcomeUnknown } from '@/core/api/writeOutcome';
import { useActiveGroup } from '@/core/community/activeGroup';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { tellError } from '@/core/errors/tellError';
import { isDeepEqual } from '@/core/isDeepEqual';
import { toast } from '@/core/toast';
import { copyTextOfDeletedRecord } from '@/drafts/copyTextOfDeletedRecord';
import { refetchWalls } from '@/post/lastPost/refetchWalls';
import type { Story } from '@/records/posts/story';
import {
  type ApproveRequest,
  type ApproveResponse,
  ApproveResponseSchema,
  type QueuedVkPost,
} from '@/records/posts/vkQueue';
import { serviceNow } from '@/records/serviceClock';
import { quoteText } from '@/text/quoteText';
import { formatDate } from '@/ui/format/formatDate';
import { showConfirm } from '@/ui/showConfirm';
import { removeAccessKey } from '@/vk/wallAttachments';
import type { GarageApi } from '../api/GarageApi';
import { useGarageApi } from '../api/useGarageApi';
import { PERSONAL_SCOPE } from '../scope/garageScope';
import { PUBLISH_UNKNOWN_TEXT } from '../writes/publishPost';
import { findAfterQueue, findStateAfterQueue, getMedia } from './findStateAfterQueue';
import {
  getQueuedPostPath,
  isQueuedPost,
  removeFromQueue,
  SUGGESTED_QUEUE,
  type VkPostRef,
} from './removeFromQueue';
import { fetchSuggested, VK_POSTPONED_KEY } from './vkQueue';

const APPROVE_TIMEOUT = 180_000;
/**
 * Serves twice: as the tolerance between the planned and the wanted time, and as the margin by
 * which a story may predate the start of the approval.
 */
const MINUTE = 60_000;

/**
 * The mapped type makes each request field optional and takes null out of it, so a field that is
 * to stay as suggested is simply left out.
 */
type VkApproval = VkPostRef & {
  [K in keyof ApproveRequest]?: NonNullable<ApproveRequest[K]>;
} & {
  /** The suggestion as the user has read it. */
  seen?: QueuedVkPost;
};

/** Right before an approval: its author can have rewritten a suggestion since the user has read it. */
async function confirmSuggestion({ seen, text, attachments, ...ref }: VkApproval) {
  // Without the version the user has read there is nothing to compare, and the approval goes out
  // without this extra fetch.
  if (!seen) return;
  // Both the version the user read and the one being sent count as known. If the user read "A" and
  // sends "B", a queue that holds "A" or "B" raises no question, but "C" does. Text and media are
  // judged separately, and both have to match.
  const isSame = (now: QueuedVkPost) =>
    [seen.text, text].includes(now.text) &&
    [getMedia(seen), attachments?.map(removeAccessKey)].some((media) =>
      isDeepEqual(getMedia(now), media),
    );
  // A suggestion that has left the queue raises no question either: what happened to it is found
  // out after the request.
  await confirmUnchanged(
    async () => (await fetchSuggested()).find((each) => isQueuedPost(each, ref)),
    (now) => !now || isSame(now),
    (now) => {
      const words = quoteText(now?.text);
      return showConfirm({
        title: 'Пост уже изменили',
        message: `${words && `Теперь он начинается так: ${words}. `}Прочитайте его, прежде чем публиковать.`,
        yes: 'Всё равно одобрить',
        isDestructive: true,
      });
    },
  );
}

/** Fields left out stay as suggested; without a date the post is published at once. */
function approvalBody({ publish_date, signed, text, attachments, story }: VkApproval) {
  // A date of 0 becomes undefined too, and undefined fields drop out of the JSON: an approval with
  // only `signed: false` sends just that field. `seen` is for the comparison on this side and is
  // not sent.
  return { publish_date: publish_date || undefined, signed, text, attachments, story };
}

/**
 * The schedule is checked first, so a planned post is told as planned even if a story goes with
 * it. Undefined means that no toast is shown.
 */
function approvalText(reply: ApproveResponse, { story }: VkApproval) {
  if (reply.scheduled) return 'Пост запланирован';
  if (!story || !reply.story) return 'Пост одобрен и опубликован';
  // The screen itself tells about a story that failed.
  return reply.story.ok ? 'Пост и история опубликованы' : undefined;
}

/** The suggestion has left the queue, but not by this approval. */
class SuggestionGoneError extends Error {}

const UNEDITED_TEXT = 'Этот пост уже опубликован или запланирован без ваших правок';

/**
 * Finds out the outcome of an approval whose reply was lost. A colleague may have handled the post too, and otherwise.
 */
async function findApproved(
  queued: QueuedVkPost | undefined,
  { owner_id, text, attachments, publish_date = 0, story }: VkApproval,
  garage: Pick<GarageApi, 'postponed' | 'stories'>,
  since: number,
): Promise<ApproveResponse | SuggestionGoneError> {
  const load = () => garage.postponed();
  const { state, media, date } = await findAfterQueue(queued, load, text);
  if (state === 'deleted') {
    // The search above was given the corrected text. If it finds nothing, a second one without
    // that text tells a post that went out uncorrected from one that was rejected. An approval
    // that leaves the text alone needs no second search.
    const wasApprovedUnedited =
      text !== undefined &&
      text !== queued?.text &&
      (await findStateAfterQueue(queued, load)) !== 'deleted';
    return new SuggestionGoneError(
      wasApprovedUnedited ? UNEDITED_TEXT : 'Предложение отклонили или удалили',
    );
  }
  // VK may have given the new media other references, but the old ones tell that nothing was changed.
  const suggested = queued && getMedia(queued);
  // Speaks up only if the user's media differ from the suggested ones while the post still has the
  // suggested ones. With no media suggested and `photo-1_2` sent, a post found without media is
  // unedited.
  const isUnedited =
    attachments &&
    isDeepEqual(media, suggested) &&
    !isDeepEqual(attachments.map(removeAccessKey), suggested);
  if (isUnedited) return new SuggestionGoneError(UNEDITED_TEXT);

  // The request counts in seconds, the clock in milliseconds. Without a date this is 0, which lies
  // far from any planned time and is never in the future.
  const wantedAt = publish_date * 1000;
  // An approval for right now therefore also ends here if the post turns out to be planned. A
  // missing date parses to NaN, which fails the comparison and raises no objection.
  if (state === 'planned' && Math.abs(Date.parse(date ?? '') - wantedAt) >= MINUTE)
    return new SuggestionGoneError(`Этот пост уже запланирован: ${formatDate(date, 'moment')}`);
  // Once the wanted time has passed, a published post is what was asked for.
  if (state === 'published' && wantedAt > serviceNow())
    return new SuggestionGoneError('Этот пост уже опубликован');

  if (!story || state === 'planned')
    return ApproveResponseSchema.parse({ scheduled: state === 'planned' });
  // Communities have negative owner ids at VK: -5 belongs to group "5".
  const group_id = String(-owner_id);
  const isNew = ({ published_at }: Story) => Date.parse(published_at) > since;
  // The service publishes it after the post.
  const published = await pollUntil(async () => (await garage.stories(group_id, 1)).find(isNew), {
    everyMs: 2000,
    forMs: 10_000,
  });
  return published
    ? ApproveResponseSchema.parse({ story: { group_id, ok: true } })
    : new SuggestionGoneError('Этот пост уже опубликован, но без вашей истории');
}

export function useApproveVkPost() {
  const { nameIfElsewhere } = useActiveGroup();
  const client = useQueryClient();
  const garage = useGarageApi(PERSONAL_SCOPE);
  return useMutation({
    mutationFn: async (approval: VkApproval) => {
      const config = { timeout: APPROVE_TIMEOUT };
      // Taken before anything is sent: a story that comes out while the approval runs must count
      // as new when findApproved looks for it later.
      const since = serviceNow() - MINUTE;
      const address = `${getQueuedPostPath(approval)}/approve`;
      const outcome = await removeFromQueue(client, approval, SUGGESTED_QUEUE, {
        write: async (): Promise<ApproveResponse | SuggestionGoneError> => {
          // The question belongs inside the write, so that the request waits for the answer.
          await confirmSuggestion(approval);
          const { data } = await api.post(address, approvalBody(approval), config);
          // Whether the post is scheduled follows from the request, in the same way as
          // approvalBody treats the date: 0 means at once.
          return { ...data, scheduled: Boolean(approval.publish_date) };
        },
        findOutcome: (queued) => findApproved(queued, approval, garage, since),
        isSlow: true,
      });
      // Thrown only here, because the suggestion really has left the queue: for the optimistic
      // removal this is a success, and the post must not come back to the list.
      if (outcome instanceof SuggestionGoneError) throw outcome;
      return outcome;
    },
    onSuccess: (reply, approval) => {
      const text = approvalText(reply, approval);
      if (text) toast.success(nameIfElsewhere(text, String(-approval.owner_id)));
    },
    // The text the user has written goes along with the message when the suggestion is gone, since
    // it can no longer be sent for that post. An unknown outcome has its own message, because the
    // post may be out already.
    onError(error, { text }) {
      if (error instanceof SuggestionGoneError || clientErrorStatus(error) === 404)
        void copyTextOfDeletedRecord(extractErrorMessage(error), text);
      else if (isOutcomeUnknown(error)) toast.error(PUBLISH_UNKNOWN_TEXT);
      else tellError(error, 'Не удалось одобрить пост');
    },
    // Runs after failures too: an approval that seemed to fail can still have planned or published
    // the post.
    onSettled: () => {
      void client.invalidateQueries({ queryKey: VK_POSTPONED_KEY });
      refetchWalls(client);
    },
  });
}
