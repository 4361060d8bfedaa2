/*
 * Publishes a suggested post in one of two ways. With `story_only` the story is created through
 * the garage and the suggestion is then rejected at VK; otherwise the suggestion is approved, with
 * an optional story sent along. Before a story goes out, its request id is stored on the device
 * under the suggestion's id, so a later try can look for the earlier one instead of sending a
 * second. `onDone` is called once the post or story is accepted, and not if it fails.
 */
import { isCancel } from 'axios';
import { useState } from 'react';
import { useActiveGroup } from '@/core/community/activeGroup';
import { humanizeVkError } from '@/core/errors/errorTexts';
import { tellError } from '@/core/errors/tellError';
import { toast } from '@/core/toast';
import {
  accountDraftStore,
  deleteDraft,
  readDraft,
  type StoredDraft,
  storeDraft,
} from '@/drafts/draftStore';
import { useApproveVkPost } from '@/garage/data/vkQueue/useApproveVkPost';
import { useRejectVkPostSilent } from '@/garage/data/vkQueue/vkPostRemovals';
import { keepChosenTime } from '@/garage/data/writes/keepChosenTime';
import { usePublication } from '@/garage/data/writes/publications';
import { publishOnce } from '@/garage/data/writes/publishOnce';
import { findPublication } from '@/garage/data/writes/publishPost';
import { useCreatePost } from '@/garage/data/writes/useCreatePost';
import { useNavigationActions } from '@/navigation/TabNavigationContext';
import {
  getStoryPhoto,
  getStoryTitle,
  normalizeStory,
  type PostStory,
  storyPhotos,
} from '@/post/story/storyDraft';
import { showStoryResultError } from '@/post/story/storyErrors';
import { useStoryErrorActions } from '@/post/story/useStoryErrorActions';
import type { PostAttachment } from '@/records/posts/postFields';
import type { PostCreate } from '@/records/posts/posts';
import { type QueuedVkPost, vkPostId } from '@/records/posts/vkQueue';
import { serviceNow } from '@/records/serviceClock';
import { joinSentences } from '@/ui/format/joinSentences';
import { PAST_SCHEDULE_ERROR } from '@/ui/format/scheduleDates';

type SuggestedPublication = {
  /** Only if it was changed, as are the attachments. */
  text?: string;
  attachments?: string[];
  /** In Unix seconds; undefined for at once. */
  publish_date?: number;
  signed: boolean;
  story: PostStory;
  /** The whole post as the editor shows it, for the story. */
  content: { text: string; attachments: PostAttachment[] };
};

/**
 * Shown only if the reply names a garage item, since only then is there something to repeat.
 */
const GARAGE_HINT = 'Запись уже в Гараже со статусом «Ошибка» — повторите оттуда';

/** Publishes a suggested post, with a story or as a story only. */
export function usePublishSuggested(post: QueuedVkPost, onDone: () => void) {
  const errorActions = useStoryErrorActions();
  const { nameIfElsewhere } = useActiveGroup();
  const { goToTab } = useNavigationActions();
  const { mutateAsync: approve } = useApproveVkPost();
  const { mutateAsync: reject } = useRejectVkPostSilent();
  const { mutateAsync: createPost } = useCreatePost();
  const [isBusy, setIsBusy] = useState(false);
  // Empty until an attempt is found or sent. From then on `usePublication` follows that request,
  // which drives `isChecking`.
  const [storyRequestId, setStoryRequestId] = useState('');
  const isChecking = usePublication(storyRequestId) === 'checking';
  const ref = { owner_id: post.owner_id, post_id: post.vk_id };
  const onOpenGarage = () => {
    onDone();
    goToTab('garage');
  };

  // `story` and `content` are split off so that the rest, spread into the request, holds only the
  // changed fields, the time and the signature. The story goes in separately as `companion`.
  async function publishPost({ story, content, ...publication }: SuggestedPublication) {
    // False if the story is switched off. Without a usable photo there is no companion either, and
    // the post is approved without a story.
    const photo_url = story.story_enabled && getStoryPhoto(story, storyPhotos(content.attachments));
    const companion = photo_url
      ? {
          ...content,
          title: getStoryTitle(story, content.text) || null,
          link_text: story.story_link_text,
          photo_url,
        }
      : undefined;
    // `useApproveVkPost` shows the error.
    const reply = await approve({ ...ref, seen: post, ...publication, story: companion }).catch(
      () => null,
    );
    // Approval has failed, and the editor stays open because `onDone` is not called.
    if (!reply) return;
    onDone();
    // The post is out by now, so a failed story is reported under a title that says so.
    if (reply.story && !reply.story.ok) {
      const title = 'Пост вышел, история не вышла';
      showStoryResultError(reply.story, { ...errorActions, onOpenGarage, title });
    }
  }

  async function publishStory({ story, content, publish_date }: SuggestedPublication) {
    // A function, so that the time is checked and the delay counted when the request is built, not
    // when the search for an earlier attempt begins.
    const buildBody = (): PostCreate => {
      // The search for an earlier attempt can have taken minutes.
      if (isPast(publish_date)) throw new Error(PAST_SCHEDULE_ERROR);
      // The channel takes a delay instead of a moment, counted from the service's clock: with a
      // `publish_date` 600 seconds ahead of it, `delay_seconds` is 600. At once means a delay of 0
      // with `post_immediately` set.
      return {
        ...content,
        ...normalizeStory(story),
        story_title: getStoryTitle(story, content.text) || null,
        channels: [
          {
            type: 'portal' as const,
            target_id: post.group_id,
            include_source: false,
            post_immediately: !publish_date,
            delay_seconds: publish_date ? publish_date - Math.floor(serviceNow() / 1000) : 0,
          },
        ],
      };
    };
    const draftStore = accountDraftStore('suggested_story');
    const id = vkPostId(post);
    const earlier = (await readDraft(draftStore, id)) as Attempt | undefined;
    // Set before the search starts, so that the screen can show that the earlier attempt is being
    // checked.
    if (earlier) setStoryRequestId(earlier.requestId);
    const remember = (attempt: Attempt) => storeDraft(draftStore, attempt);
    const forget = () => deleteDraft(draftStore, id);
    // Turns true only when `store` runs for a new request. If it stays false, the result comes
    // from the earlier attempt.
    let isSentNow = false;
    const made = await publishOnce({
      earlierId: earlier?.requestId,
      find: findPublication,
      buildBody,
      store: (requestId) => {
        isSentNow = true;
        setStoryRequestId(requestId);
        return remember({ id, media: { uploads: [] }, requestId });
      },
      // Puts the record back as it was before this try: the earlier attempt if there was one,
      // otherwise none.
      restore: () => (earlier ? remember(earlier) : forget()),
      createPost,
    });
    const time = publish_date && new Date(publish_date * 1000).toISOString();
    await keepChosenTime(made, time || null);
    const { channels, stories, publish_errors, garage_item_ids } = made;
    // The request has one channel, so the first result is the one that counts. It can be missing,
    // hence the optional access below.
    const result = stories[0];
    const isStored = garage_item_ids.length > 0;
    const hasTime = publish_date !== undefined;
    // An earlier attempt that has arrived after all may have been for another time.
    const isPlanned = channels[0] ? !channels[0].post_immediately : hasTime;
    if (isPlanned && !isStored) {
      // The service has stored nothing, so the suggestion is all that there is.
      await forget();
      toast.error(
        joinSentences('История не запланирована', ...publish_errors.map(humanizeVkError)),
      );
      return;
    }
    // A story for at once needs a positive result; a missing one counts as a failure too. The
    // attempt is forgotten, so the next try starts as a new one.
    if (!isPlanned && !result?.ok) {
      await forget();
      const error = result?.error ?? publish_errors[0];
      const hint = [result?.hint, isStored && GARAGE_HINT].filter(Boolean).join('\n\n');
      const actions = isStored ? { ...errorActions, onOpenGarage } : errorActions;
      showStoryResultError({ ...result, error, hint }, actions);
      return;
    }
    const outcome = isPlanned ? 'запланирована' : 'опубликована';
    // True if nothing was sent now, or if the result is planned though the user asked for at once,
    // or the reverse. A try for at once that finds a story planned earlier thus reports "Прошлая
    // отправка дошла: история запланирована".
    const isEarlier = !isSentNow || isPlanned !== hasTime;
    const done = isEarlier ? `Прошлая отправка дошла: история ${outcome}` : `История ${outcome}`;
    // The story is accepted, so the editor closes without waiting for VK to remove the suggestion.
    onDone();
    try {
      await reject(ref);
      toast.success(nameIfElsewhere(done, post.group_id));
      // Only after the removal. If that fails, the suggestion stays and so does the attempt, and
      // publishing it again finds this story instead of making another.
      await forget();
    } catch (error) {
      // A cancelled request says nothing about the suggestion, so it goes on to the handler in
      // `publish` instead of asking the user to remove it by hand.
      if (isCancel(error)) throw error;
      toast.info(`${done}, предложку уберите вручную`);
    }
  }

  return {
    isBusy,
    /** The reply about the story was lost, and the app finds out whether it is out. */
    isChecking,
    async publish(publication: SuggestedPublication) {
      const { publish_date } = publication;
      // The time may have passed while the question was open; VK would publish at once.
      if (isPast(publish_date)) {
        toast.error(PAST_SCHEDULE_ERROR);
        return;
      }
      setIsBusy(true);
      try {
        if (publication.story.story_only) await publishStory(publication);
        else await publishPost(publication);
      } catch (error) {
        tellError(error, 'История не вышла');
      } finally {
        // Runs on each way out of the `try`, so a failure can't leave the form busy.
        setIsBusy(false);
      }
    },
  };
}

/**
 * The default makes a missing time never past. A time equal to the current second already counts
 * as past.
 */
const isPast = (publish_date = Infinity) => publish_date <= serviceNow() / 1000;

/** A story whose outcome is unknown. `id` is that of the suggested post. */
type Attempt = StoredDraft & { requestId: string };
