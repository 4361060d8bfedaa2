/*
 * Holds the decisions around saving a draft that need no request of their own. Before sending, the
 * draft is checked, its timer becomes a delay, and the payload is put into the fields of a stored
 * post. Afterwards a reply, or a stored post that was published, is reduced to one SaveOutcome,
 * whose kind tells the caller what to do next. Both readers share createRefusal, so a refusal by
 * VK reads the same on either path.
 */
import { humanizePublishError, MAYBE_PUBLISHED_TEXT } from '@/core/errors/errorTexts';
import { findTooLongOrdText } from '@/post/ads/ordDraftFields';
import { type PostTimer, scheduledAt } from '@/post/options/postTimer';
import { postProblem } from '@/post/postProblem';
import { storyProblem } from '@/post/story/storyDraft';
import { describeStoryFailure } from '@/post/story/storyErrors';
import type { GarageItem, GarageUpdate } from '@/records/posts/garage';
import type { Post } from '@/records/posts/posts';
import type { StoryPublishResult } from '@/records/posts/story';
import { joinSentences } from '@/ui/format/joinSentences';
import {
  INVALID_SCHEDULE_ERROR,
  PAST_SCHEDULE_ERROR,
  secondsUntil,
} from '@/ui/format/scheduleDates';
import type { Target } from '../draft/ComposerState';
import type { ComposerDraft } from '../draft/composerDraft';
import type { PendingRequest } from '../recovery/draftBackups';
import type { PostPayload } from './buildPostPayload';
import { getSentLine, type SourceTemplates, sourceProblem } from './sourceLine';

/** The garage item that was created from a draft. */
export type SavedItem = { id: string; revision?: number };

/** Why the draft can't be saved yet. */
export function draftProblem(
  text: string,
  draft: ComposerDraft,
  target?: Target | null,
  templates: SourceTemplates = {},
) {
  const { attachments, editorOptions, includeSource } = draft;
  const { story } = editorOptions;
  const isStory = story.story_only;
  // A story alone carries no source line, so a bad source left in the draft must not block it.
  const hasSource = includeSource && !isStory;
  if (hasSource && sourceProblem(draft)) return sourceProblem(draft);
  // The line is handed to the check of the text because both share one length limit; false means
  // that none is added.
  const sourceLine = hasSource && getSentLine(draft, templates);
  const problem = postProblem({ text, attachments, isStory, sourceLine, needsText: true });
  const isAd = editorOptions.is_ad && !story.story_only;
  // The first problem found is the one told: source, post, story, then the ad's texts. Those are
  // skipped for a story alone, even if `is_ad` is still set.
  return (
    problem ??
    storyProblem(story, target?.story_link_supported) ??
    (isAd ? findTooLongOrdText(editorOptions) : null)
  );
}

/** Seconds until the chosen time, or what is wrong with it. */
export function publicationDelay(timer: PostTimer, now: number): number | { problem: string } {
  // Zero is returned only for a timer that is off. A chosen time gives a positive number or a
  // problem: 90 minutes ahead is 5400, the present moment is refused.
  if (!timer.timerEnabled) return 0;
  const moment = scheduledAt(timer);
  if (!moment) return { problem: INVALID_SCHEDULE_ERROR };
  const delay = secondsUntil(moment, now);
  return delay > 0 ? delay : { problem: PAST_SCHEDULE_ERROR };
}

/** The request for a new post in the fields of the stored post. */
export function toGarageUpdate(payload: PostPayload, timer: PostTimer): GarageUpdate {
  // Only the first channel is read, and just two of its fields survive: `target_id` becomes
  // `target_group`, and a missing `include_source` becomes false. The time comes from the timer as
  // a moment, not from the channel's delay.
  const {
    channels: [{ include_source = false, target_id }],
    ...fields
  } = payload;
  const update = { ...fields, include_source, target_group: target_id };
  return { ...update, scheduled_at: scheduledAt(timer) } as GarageUpdate;
}

/** The request for a team's garage, which takes no null in these fields. */
export function buildSharedGarageCreation(update: GarageUpdate) {
  // The status follows from the time: with `scheduled_at` the post is scheduled, without it
  // pending.
  return {
    ...update,
    source_url: update.source_url ?? '',
    source_group_name: update.source_group_name ?? '',
    status: update.scheduled_at ? ('scheduled' as const) : ('pending' as const),
  };
}

/**
 * All fields are optional, so a bare publish error can stand in when the reply has no entry for
 * the story.
 */
type StoryFailure = Partial<Pick<StoryPublishResult, 'error' | 'hint' | 'code'>>;

/**
 * Only "saved" and "refused" carry an item, so only after these can the composer go on editing the
 * stored post. In "published", an empty string means that there is nothing to tell.
 */
export type SaveOutcome =
  /** Nothing was stored. */
  | { kind: 'failed'; message: string }
  | { kind: 'saved'; item: SavedItem }
  /** Stored in the garage, but refused by VK; `story` is the error of a story without a post. */
  | { kind: 'refused'; message: string; item: SavedItem; story?: StoryFailure }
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

/** The outcome of publishing a stored post. */
export function readSentPost(post: GarageItem): SaveOutcome {
  // Every status but "failed" is read as published, so the caller must wait until publishing has
  // ended; a post still pending would be told as out.
  const { id, edit_rev: revision, status, is_ad, fail_reason, publish_warning, story_error } = post;
  if (status === 'failed') {
    return createRefusal(humanizePublishError(fail_reason), is_ad, { id, revision });
  }
  return { kind: 'published', warning: publish_warning ?? '', storyFailure: story_error ?? '' };
}

/**
 * Expects an error that has been through humanizePublishError: the doubtful wording is chosen by
 * comparing with MAYBE_PUBLISHED_TEXT, and a raw timeout would be told as a certain refusal. A
 * null or blank error becomes "неизвестная ошибка".
 */
function createRefusal(
  error: string | null | undefined,
  isAd: boolean,
  item?: SavedItem,
): SaveOutcome {
  const reason = error?.trim() || 'неизвестная ошибка';
  const [claim, maybe] = isAd
    ? ['Реклама не опубликована', 'Возможно, реклама не опубликована']
    : ['Не ушло в VK', 'Возможно, не ушло во ВКонтакте'];
  const message = `${reason === MAYBE_PUBLISHED_TEXT ? maybe : claim}: ${reason}`;
  // The advice to resend from the garage makes sense only if an item is there.
  if (!item) return { kind: 'failed', message };
  const kept = isAd ? 'Запись и реквизиты сохранены в Гараже' : 'Текст сохранён в Гараже';
  return { kind: 'refused', message: joinSentences(message, `${kept} — ${LATER_BY_HAND}`), item };
}

const LATER_BY_HAND = 'открой запись со статусом «Ошибка» и отправь повторно';

/** The outcome of saving or publishing a draft, from the service's reply. */
export function readSaveReply(
  reply: Reply,
  {
    immediate,
    sent: { is_ad: isAd, story_only: isStoryOnly },
  }: Pick<PendingRequest, 'immediate' | 'sent'>,
): SaveOutcome {
  // The first id decides between "failed" and an outcome with an item. The revision may be
  // undefined.
  const [id] = reply.garage_item_ids;
  const item = id ? { id, revision: reply.garage_item_revisions?.[id] } : undefined;
  const [error] = reply.publish_errors;
  const reason = humanizePublishError(error);

  // Nothing was to be published yet, so the item alone counts; an error matters only when there is
  // none.
  if (!immediate) {
    return item
      ? { kind: 'saved', item }
      : { kind: 'failed', message: reason || 'Пост не сохранён. Попробуйте ещё раз' };
  }
  const [story] = reply.stories;
  // A missing story entry counts as a failure too, or a story that never went out would be told as
  // published.
  if (isStoryOnly && !story?.ok) {
    const message = 'История не вышла';
    if (item) return { kind: 'refused', message, item, story: story ?? { error } };
    const failure = describeStoryFailure(message, story?.error ?? error);
    // The hint is left out when it is unknown whether the story is out.
    const hint = !failure.isUnknown && story?.hint;
    const why = joinSentences(failure.reason, hint);
    return { kind: 'failed', message: [failure.title, why].filter(Boolean).join(': ') };
  }
  // An error alone isn't a refusal: with post ids `[7]` and one error the post is out, and telling
  // it as refused would invite a second one.
  if (!isStoryOnly && reply.publish_errors.length > 0 && reply.vk_post_ids.length === 0)
    return createRefusal(reason, isAd === true, item);
  // A failed story without a text still needs one, because an empty `storyFailure` reads as no
  // failure. Error and hint share a block, and blank lines part the stories.
  const failedStories = reply.stories
    .filter(({ ok }) => !ok)
    .map((story) => [story.error, story.hint].filter(Boolean).join('\n') || 'Неизвестная ошибка');
  return {
    kind: 'published',
    warning: reply.publish_warnings.join('\n'),
    storyFailure: failedStories.join('\n\n'),
  };
}
