import type { PersistedForm } from '@/drafts/createPersistedForm';
import { usePersistedForm } from '@/drafts/usePersistedForm';
import type { PostStory } from '@/post/story/storyDraft';
import { type QueuedVkPost, vkPostId } from '@/records/posts/vkQueue';

type Fields = Pick<QueuedVkPost, 'text' | 'attachments'>;

/** How it goes out: nothing to ask about on the way out, but it comes back with unsaved edits. */
export type SuggestedPlan = {
  isSigned: boolean;
  isTimerOn: boolean;
  moment: { date: string; time: string };
  story: PostStory;
};

type More = { plan?: SuggestedPlan };

export type SuggestedForm = PersistedForm<Fields, More>;

/** What is being corrected of a suggested post, begun with the post as it was sent in. */
export const useSuggestedForm = (post: QueuedVkPost): SuggestedForm | undefined =>
  usePersistedForm<Fields, More>('vk_post', vkPostId(post), () => startOf(post), {
    extra: ({ plan }) => ({ plan }),
  });

const startOf = ({ text, attachments }: QueuedVkPost): Fields => ({ text, attachments });
