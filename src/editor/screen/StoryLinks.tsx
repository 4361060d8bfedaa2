import { openContentUrl } from '@/text/links/openContentUrl';
import { formatDate } from '@/ui/format/formatDate';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';
import type { GarageStory } from './useGarageStory';
import type { PostEditor } from './usePostEditor';

type Props = { editor: PostEditor; story: GarageStory };

export const hasStoryLinks = ({ canPublish, canRemove, isPublishing }: GarageStory) =>
  canPublish || canRemove || isPublishing;

/** Publishes or deletes the story of a published post. */
export function StoryLinks({ editor: { item, isSent }, story }: Props) {
  const { own, status } = story;
  const isAlone = isSent && item.story_only;
  return (
    <>
      {(story.canPublish || story.isPublishing) && (
        <AppLink
          tone="sub"
          title={story.isPublishing ? 'Публикуем историю…' : 'Опубликовать историю'}
          disabled={story.isPublishing || story.isFetchingStories}
          onPress={story.openPublishing}
        />
      )}
      {story.canRemove && (
        <AppLink tone="err" title="Удалить историю" onPress={story.askToRemove} />
      )}
      {isAlone && status?.kind === 'active' && own?.vk_url ? (
        <AppLink tone="sub" title="Открыть в VK" onPress={() => void openContentUrl(own.vk_url)} />
      ) : null}
      {isAlone && status && status.kind !== 'active' && (
        <AppText tone="sub">
          {status.kind === 'deleted' ? 'История удалена' : 'История истекла'}
        </AppText>
      )}
    </>
  );
}

/** The status line of a post that was published only as a story. */
export function describeStory({ own, status }: GarageStory): string {
  if (!own || !status) return 'Только история';
  const isActive = status.kind === 'active';
  return `Только история · ${isActive ? `вышла ${formatDate(own.published_at, 'dd.MM, HH:mm')}` : status.label}`;
}
