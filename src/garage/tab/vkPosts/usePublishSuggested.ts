import { useState } from 'react';
import { tellError } from '@/core/errors/tellError';
import { toast } from '@/core/toast';
import { useApproveVkPost } from '@/garage/data/vkQueue/useApproveVkPost';
import { useRejectVkPostSilent } from '@/garage/data/vkQueue/vkPostRemovals';
import { useCreatePost } from '@/garage/data/writes/useCreatePost';
import { useNavigationActions } from '@/navigation/TabNavigationContext';
import {
  cleanStory,
  type PostStory,
  storyPhotoOf,
  storyPhotos,
  storyTitleOf,
} from '@/post/story/storyDraft';
import { showStoryResultError } from '@/post/story/storyErrors';
import { useStoryErrorActions } from '@/post/story/useStoryErrorActions';
import type { PostAttachment } from '@/records/posts/postFields';
import { type QueuedVkPost, vkPostId } from '@/records/posts/vkQueue';
import { PAST_SCHEDULE_ERROR } from '@/ui/format/scheduleDates';
import { publishStoryOnly } from './publishStoryOnly';

export type SuggestedPublication = {
  /** Only what was changed. */
  text?: string;
  attachments?: string[];
  /** In Unix seconds; without it at once. */
  publish_date?: number;
  signed: boolean;
  story: PostStory;
  /** The post as it stands in the editor. */
  content: { text: string; attachments: PostAttachment[] };
};

const GARAGE_HINT = 'Запись уже в Гараже со статусом «Ошибка» — повторите оттуда';

/** Publishes a suggested post, with a story or as one. */
export function usePublishSuggested(post: QueuedVkPost, onDone: () => void) {
  const ways = useStoryErrorActions();
  const { goToTab } = useNavigationActions();
  const { mutateAsync: approve } = useApproveVkPost();
  const { mutateAsync: reject } = useRejectVkPostSilent();
  const { mutateAsync: createPost } = useCreatePost();
  const [isBusy, setIsBusy] = useState(false);
  const place = { owner_id: post.owner_id, post_id: post.vk_id };
  const onOpenGarage = () => {
    onDone();
    goToTab('garage');
  };

  async function publishPost({ story, content, ...publication }: SuggestedPublication) {
    const photo_url = story.story_enabled && storyPhotoOf(story, storyPhotos(content.attachments));
    const companion = photo_url
      ? {
          ...content,
          title: storyTitleOf(story, content.text) || null,
          link_text: story.story_link_text,
          photo_url,
        }
      : undefined;
    // Its failure has been told.
    const reply = await approve({ ...place, ...publication, story: companion }).catch(() => null);
    if (!reply) return;
    onDone();
    if (reply.story && !reply.story.ok) {
      const title = 'Пост вышел, история не вышла';
      showStoryResultError(reply.story, { ...ways, onOpenGarage, title });
    }
  }

  async function publishStory({ story, content, publish_date }: SuggestedPublication) {
    const delay = publish_date ? publish_date - Math.floor(Date.now() / 1000) : 0;
    const body = {
      ...content,
      ...cleanStory(story),
      story_title: storyTitleOf(story, content.text) || null,
      channels: [
        {
          type: 'portal' as const,
          target_id: post.group_id,
          include_source: false,
          post_immediately: !publish_date,
          delay_seconds: delay,
        },
      ],
    };
    const { post: made, forget } = await publishStoryOnly(vkPostId(post), body, createPost);
    const { stories, publish_errors } = made;
    const result = stories[0];
    if (!publish_date && !result?.ok) {
      await forget();
      const error = result?.error ?? publish_errors[0];
      const hint = [result?.hint, GARAGE_HINT].filter(Boolean).join('\n\n');
      showStoryResultError({ ...result, error, hint }, { ...ways, onOpenGarage });
      return;
    }
    const done = publish_date ? 'История запланирована' : 'История опубликована';
    onDone();
    try {
      await reject(place);
      toast.success(done);
      await forget();
    } catch {
      toast.info(`${done}, предложку уберите вручную`);
    }
  }

  return {
    isBusy,
    async publish(publication: SuggestedPublication) {
      const { publish_date } = publication;
      // The question may have stood open past it, and VK would publish at once.
      if (publish_date && publish_date <= Date.now() / 1000) {
        toast.error(PAST_SCHEDULE_ERROR);
        return;
      }
      setIsBusy(true);
      try {
        if (publication.story.story_only) await publishStory(publication);
        else await publishPost(publication);
      } catch (error) {
        tellError(error);
      } finally {
        setIsBusy(false);
      }
    },
  };
}
