import { humanizeVkError } from '@/core/errors/errorTexts';
import type { GarageUpdate } from '@/records/garage';
import { POST_TEXT_MAX } from '@/records/postFields';
import type { Post } from '@/records/posts';
import { localToUTCISO, PAST_SCHEDULE_ERROR } from '@/ui/text/scheduleDates';
import type { PostPayload } from './buildPostPayload';
import type { ComposerDraft } from './composerDraft';

/** The garage item that a draft has been saved as. */
export type SavedItem = { id: string; revision?: number };

/** What makes a draft a post: a text, or for a story alone a photo. */
export function isComplete(text: string, { attachments, editorOptions }: ComposerDraft): boolean {
  if (text.length > POST_TEXT_MAX) return false;
  if (!editorOptions.story.story_only) return text.trim() !== '';
  return attachments.some(({ type }) => type === 'photo');
}

type Timer = Pick<ComposerDraft, 'timerEnabled' | 'dateStr' | 'timeStr'>;

/** The chosen moment as the service keeps it; null without a timer. */
export function scheduledAt({ timerEnabled, dateStr, timeStr }: Timer): string | null {
  return timerEnabled ? localToUTCISO(dateStr, timeStr) : null;
}

/** Seconds from now to the chosen moment, or why it can't be. */
export function publicationDelay(timer: Timer, now: number): number | { problem: string } {
  if (!timer.timerEnabled) return 0;
  try {
    const moment = Date.parse(scheduledAt(timer) ?? '');
    const delay = Math.round((moment - now) / 1000);
    return delay > 0 ? delay : { problem: PAST_SCHEDULE_ERROR };
  } catch {
    return { problem: 'Некорректная дата или время' };
  }
}

/** The same post as a change of the item that it was saved as. */
export function updateOfPayload(payload: PostPayload, draft: ComposerDraft): GarageUpdate {
  const {
    channels: [{ include_source = false, target_id }],
    ...fields
  } = payload;
  const update = { ...fields, include_source, target_group: target_id };
  return { ...update, scheduled_at: scheduledAt(draft) } as GarageUpdate;
}

/** The post as an item of a team's garage, which knows no null in these fields. */
export function sharedItemOfPayload(payload: PostPayload, draft: ComposerDraft) {
  const update = updateOfPayload(payload, draft);
  return {
    ...update,
    source_url: update.source_url ?? '',
    source_group_name: update.source_group_name ?? '',
    status: update.scheduled_at ? ('scheduled' as const) : ('pending' as const),
  };
}

export type SaveOutcome =
  /** The service has kept nothing. */
  | { kind: 'failed'; message: string }
  | { kind: 'saved'; item: SavedItem }
  /** VK did not take the post, which waits in the garage. */
  | { kind: 'refused'; message: string; item: SavedItem }
  | { kind: 'published'; warning: string; storyFailure: string };

type Reply = Pick<
  Post,
  | 'garage_item_ids'
  | 'garage_item_revisions'
  | 'publish_errors'
  | 'publish_warnings'
  | 'vk_post_ids'
  | 'stories'
>;

const LATER_BY_HAND = 'открой запись со статусом «Ошибка» и отправь повторно';

/** What has become of a post that was sent to the service. */
export function readSaveReply(reply: Reply, immediate: boolean, isAd: boolean): SaveOutcome {
  const [id] = reply.garage_item_ids;
  const item = id ? { id, revision: reply.garage_item_revisions?.[id] } : undefined;
  const [error] = reply.publish_errors;
  const reason = humanizeVkError(error);

  if (!immediate) {
    return item
      ? { kind: 'saved', item }
      : { kind: 'failed', message: reason || 'Новость не сохранена. Попробуйте ещё раз' };
  }
  if (reason && reply.vk_post_ids.length === 0) {
    const message = `${isAd ? 'Реклама не опубликована' : 'Не ушло в VK'}: ${reason}`;
    if (!item) return { kind: 'failed', message };
    const kept = isAd ? 'Запись и реквизиты сохранены в Гараже' : 'Текст сохранён в Гараже';
    return { kind: 'refused', message: `${message}. ${kept} — ${LATER_BY_HAND}`, item };
  }
  const failedStories = reply.stories
    .filter(({ ok }) => !ok)
    .map((story) => [story.error, story.hint].filter(Boolean).join('\n') || 'Неизвестная ошибка');
  return {
    kind: 'published',
    warning: reply.publish_warnings.join('\n'),
    storyFailure: failedStories.join('\n\n'),
  };
}
