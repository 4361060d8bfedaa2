import { humanizePublishError } from '@/core/errors/errorTexts';
import { CHECKING_OUTCOME_TEXT } from '@/garage/data/writes/publications';
import { OriginBadge } from '@/post/card/OriginBadge';
import { describeStoryFailure } from '@/post/story/storyErrors';
import { PostNote } from './PostNote';
import type { GarageStory } from './useGarageStory';
import type { PostEditor } from './usePostEditor';

type Props = { editor: PostEditor; story: GarageStory };

/** What came of publishing the post: errors, warnings, a missing story. */
export function PostOutcome({ editor: { item, isSent, isCheckingOutcome }, story }: Props) {
  const { status, publish_warning: warning, story_error } = item;
  const reason = humanizePublishError(item.fail_reason);
  const isStoryMissing = isSent && story_error && story.status?.kind !== 'active';
  const storyFailure = describeStoryFailure('Пост вышел, история не вышла', story_error);
  const failure = status === 'failed' || isSent ? 'Ошибка' : 'Прошлая отправка не удалась';
  return (
    <>
      {isCheckingOutcome && <PostNote text={CHECKING_OUTCOME_TEXT} />}
      {reason ? <PostNote text={`${failure}: ${reason}`} tone="err" /> : null}
      <OriginBadge originVkRef={item.origin_vk_ref} originClearedAt={item.origin_cleared_at} />
      {warning ? <PostNote text={`Вышел, но: ${warning}`} tone="warn" /> : null}
      {isStoryMissing ? (
        <PostNote text={`${storyFailure.title}: ${storyFailure.reason}`} tone="err" />
      ) : null}
    </>
  );
}
