import { isAxiosError, isCancel } from 'axios';
import { extractErrorMessage, humanizePublishError } from '@/core/errors/errorTexts';
import { keepChosenTime } from '@/garage/data/writes/keepChosenTime';
import { publishOnce } from '@/garage/data/writes/publishOnce';
import {
  findPublication,
  PUBLISH_STOPPED_TEXT,
  PUBLISH_UNKNOWN_TEXT,
} from '@/garage/data/writes/publishPost';
import type { ChannelCreate, Post, PostCreate } from '@/records/posts/posts';
import { serviceNow } from '@/records/serviceClock';
import { formatDate } from '@/ui/format/formatDate';
import { PAST_SCHEDULE_ERROR, secondsUntil } from '@/ui/format/scheduleDates';
import type { Attempt, LinkSlot, SlotWithCommunity } from './LinkSlot';
import { extractLink } from './linkType';

/** The outcome of sending a link: done, though perhaps not in every community, or still to be sent. */
export type LinkOutcome =
  | { isSent: true; message: string; groupCount: number; errors: string }
  /**
   * `isUnknown`: the service could not be reached for minutes, or the user has stopped the sending. `isLost`: it has
   * not received the request, but can be reached again.
   */
  | { isSent: false; problem: string; isUnknown?: boolean; isLost?: boolean };

type Sending = {
  slot: SlotWithCommunity;
  publishNow: boolean;
  createPost: (body: PostCreate) => Promise<Post>;
  /** Stores on the device which attempts have an unknown outcome, the last one first. */
  storeAttempts: (attempts: Attempt[]) => Promise<void>;
  /** The user has stopped the sending. */
  signal?: AbortSignal;
};

const getAttempts = ({ request, earlier = [] }: LinkSlot) =>
  request ? [request, ...earlier] : earlier;

/** With another link, time or community it is another post. */
const toFingerprint = ({ text, scheduledAt, community }: LinkSlot) =>
  JSON.stringify([extractLink(text), scheduledAt, community?.group_id]);

/** The attempt to send just this link, time and community, if its outcome is unknown. */
export const findAttempt = (slot: LinkSlot): Attempt | undefined =>
  getAttempts(slot).find(({ fingerprint }) => fingerprint === toFingerprint(slot));

const ARRIVED_TEXT =
  'Пост по ссылке уже в Гараже или на стене. Чтобы разместить ещё один, нажмите ещё раз';

/** Sends the post behind a link, once for each time and community. Throws only if the user has signed out. */
export async function sendLink(sending: Sending): Promise<LinkOutcome> {
  const { slot, publishNow, createPost, storeAttempts, signal } = sending;
  const find = (id: string) => findPublication(id, undefined, { signal });
  const link = extractLink(slot.text);
  const open = findAttempt(slot);
  let others = getAttempts(slot).filter((attempt) => attempt !== open);
  const storeEarlier = () => storeAttempts(open ? [open, ...others] : others);
  const buildBody = (): PostCreate => {
    const channel = buildSlotChannel(slot, slot.community.group_id, { publishNow });
    if (!channel) throw new Error(PAST_SCHEDULE_ERROR);
    const noSource = { source_url: null, source_template: null };
    return { text: link, attachments: [], channels: [channel], ...noSource };
  };
  try {
    for (const attempt of others) {
      if (JSON.parse(attempt.fingerprint)[0] !== link) continue;
      const post = await find(attempt.id);
      if (!post) continue;
      others = others.filter((each) => each !== attempt);
      await storeEarlier();
      if (toOutcome(post, slot, publishNow).isSent) return { isSent: false, problem: ARRIVED_TEXT };
    }
    const made = await publishOnce({
      earlierId: open?.id,
      find,
      buildBody,
      store: (id) => storeAttempts([{ id, fingerprint: toFingerprint(slot) }, ...others]),
      restore: storeEarlier,
      createPost,
    });
    const outcome = toOutcome(await keepChosenTime(made, slot.scheduledAt), slot, publishNow);
    if (!outcome.isSent) await storeAttempts(others);
    return outcome;
  } catch (error) {
    if (isCancel(error)) throw error;
    const problem = extractErrorMessage(error);
    const isUnknown = [PUBLISH_UNKNOWN_TEXT, PUBLISH_STOPPED_TEXT].includes(problem);
    return { isSent: false, problem, isUnknown, isLost: isAxiosError(error) && !error.response };
  }
}

export function toOutcome(
  { publish_errors, sent_to, vk_post_ids }: Post,
  { scheduledAt }: Pick<LinkSlot, 'scheduledAt'>,
  publishNow: boolean,
): LinkOutcome {
  const errors = publish_errors.map(humanizePublishError).join('; ');
  const groupCount = sent_to.length || vk_post_ids.length;
  if (errors && groupCount === 0) return { isSent: false, problem: errors };
  return {
    isSent: true,
    message: describeSuccess(groupCount > 0, scheduledAt, publishNow),
    groupCount,
    errors,
  };
}

function describeSuccess(
  isPublished: boolean,
  scheduledAt: string | null,
  publishNow: boolean,
): string {
  if (publishNow && scheduledAt)
    return `Запланировано на ${formatDate(scheduledAt, 'dd.MM HH:mm')}`;
  return isPublished ? 'Опубликовано в VK' : 'Отправлено в гараж';
}

type Options = { publishNow: boolean };

/** The part of the request that says where and when a slot's post is published; null if its time has passed. */
export function buildSlotChannel(
  { scheduledAt, includeSource }: Pick<LinkSlot, 'scheduledAt' | 'includeSource'>,
  targetId: string,
  { publishNow }: Options,
  now = serviceNow(),
): ChannelCreate | null {
  const delay = scheduledAt ? secondsUntil(scheduledAt, now) : 0;
  if (scheduledAt && delay <= 0) return null;
  return {
    type: 'portal',
    target_id: targetId,
    include_source: includeSource,
    post_immediately: publishNow && !scheduledAt,
    delay_seconds: delay,
  };
}
