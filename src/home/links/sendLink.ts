import { isCancel } from 'axios';
import { wasRefused } from '@/core/api/outcome';
import { extractErrorMessage, humanizeVkError } from '@/core/errors/errorTexts';
import { findPublication, PUBLISH_UNKNOWN_TEXT } from '@/garage/data/writes/publishPost';
import { generateUuidv7 } from '@/records/idsAndTimes';
import type { Post, PostCreate } from '@/records/posts/posts';
import { formatDate } from '@/ui/format/formatDate';
import { PAST_SCHEDULE_ERROR } from '@/ui/format/scheduleDates';
import { buildSlotChannel } from './buildSlotChannel';
import type { Community, LinkSlot } from './LinkSlot';
import { linkIn } from './linkType';

/** What has become of a link that was sent: out, perhaps not everywhere, or still to be sent. */
export type LinkOutcome =
  | { isOut: true; said: string; places: number; trouble: string }
  /** `isUnknown`: nobody has heard of it in minutes. */
  | { isOut: false; problem: string; isUnknown?: boolean };

export type Sending = {
  slot: LinkSlot;
  target: Community;
  publishNow: boolean;
  createPost: (body: PostCreate) => Promise<Post>;
  /** Holds on to the try on the device, until its outcome is known. */
  hold: (request: LinkSlot['request']) => Promise<void>;
};

/** Makes one post of a link, however often it is tried. Fails only when the account has been left. */
export async function sendLink(sending: Sending): Promise<LinkOutcome> {
  const { slot, target, publishNow, createPost, hold } = sending;
  const link = linkIn(slot.text);
  // Another link, time or community is another post.
  const of = JSON.stringify([link, slot.scheduledAt, target.group_id]);
  const tries = [slot.request, ...(slot.earlier ?? [])];
  const open = tries.find((each) => each?.of === of);
  const channel = buildSlotChannel(slot, target.group_id, { publishNow });
  if (!channel) {
    // It may have gone out in time, only nobody heard of it.
    const post = open && (await findPublication(open.id).catch(() => null));
    return post
      ? outcomeOf(post, slot, publishNow)
      : { isOut: false, problem: PAST_SCHEDULE_ERROR };
  }
  const request = open ?? { id: generateUuidv7(), of };
  await hold(request);
  try {
    const post = await createPost({
      client_request_id: request.id,
      text: link,
      attachments: [],
      channels: [channel],
      source_url: null,
      source_template: null,
    });
    const outcome = outcomeOf(post, slot, publishNow);
    if (!outcome.isOut) await hold(undefined);
    return outcome;
  } catch (error) {
    if (isCancel(error)) throw error;
    if (wasRefused(error)) await hold(undefined);
    const problem = extractErrorMessage(error);
    return { isOut: false, problem, isUnknown: problem === PUBLISH_UNKNOWN_TEXT };
  }
}

export function outcomeOf(
  { publish_errors, sent_to, vk_post_ids }: Post,
  { scheduledAt }: Pick<LinkSlot, 'scheduledAt'>,
  publishNow: boolean,
): LinkOutcome {
  const trouble = publish_errors.map(humanizeVkError).join('; ');
  const places = sent_to.length || vk_post_ids.length;
  if (trouble && places === 0) return { isOut: false, problem: trouble };
  return { isOut: true, said: whereTo(places > 0, scheduledAt, publishNow), places, trouble };
}

function whereTo(isPublished: boolean, scheduledAt: string | null, publishNow: boolean): string {
  if (publishNow && scheduledAt) return `Запланировано на ${formatDate(scheduledAt, 'moment')}`;
  return isPublished ? 'Опубликовано в VK' : 'Отправлено в гараж';
}
