import type { PersistedForm } from '@/drafts/createPersistedForm';
import { usePersistedForm } from '@/drafts/usePersistedForm';
import type { PostStory } from '@/post/story/storyDraft';
import { type QueuedVkPost, vkPostId } from '@/records/posts/vkQueue';

type Fields = Pick<QueuedVkPost, 'text' | 'attachments'>;

/** How the post is published. Alone it doesn't count as unsaved work, but it is restored together with edits. */
export type SuggestedPlan = {
  isSigned: boolean;
  isTimerOn: boolean;
  /** In UTC. */
  scheduledAt: string;
  story: PostStory;
};

type More = { plan?: SuggestedPlan };

export type SuggestedForm = PersistedForm<Fields, More>;

/** The corrections to a suggested post, kept on the device. */
export const useSuggestedForm = (post: QueuedVkPost): SuggestedForm | undefined =>
  usePersistedForm<Fields, More>('vk_post', vkPostId(post), () => toFields(post), {
    extra: ({ plan }) => ({ plan }),
  });

const toFields = ({ text, attachments }: QueuedVkPost): Fields => ({ text, attachments });
