/*
 * Lists what went wrong with a post, in this order: a community no longer connected, the reason of
 * a failed sending, a warning from a successful one, and a story that didn't come out. Each note
 * has its own condition, so several can show together, and a post without problems adds nothing to
 * the card.
 */
import { StyleSheet } from 'react-native';
import { humanizePublishError } from '@/core/errors/errorTexts';
import { LOST_GROUP_TEXT } from '@/garage/data/scope/getPostGroupId';
import { describeStoryFailure } from '@/post/story/storyErrors';
import type { GarageItem } from '@/records/posts/garage';
import { cardStyles } from '@/ui/card/CardHeader';
import { AppText } from '@/ui/kit/AppText';

/** With another status the reason comes from an earlier attempt, and the card has to say so. */
const STATUSES_OF_REASON = ['failed', 'sent', 'vk_managed'];

/** Errors and warnings about a post. */
export function ItemNotes({ item, isGroupLost }: { item: GarageItem; isGroupLost: boolean }) {
  const { status, publish_warning, story_error } = item;
  const failure = humanizePublishError(item.fail_reason);
  // Computed even without a story error, but used only when `story_error` is set.
  const storyFailure = describeStoryFailure('История не вышла', story_error);
  // The warning needs the status `sent`: one left on a record that has since been rescheduled
  // stays hidden.
  return (
    <>
      {isGroupLost && (
        <AppText tone="err" style={cardStyles.note}>
          {LOST_GROUP_TEXT}
        </AppText>
      )}
      {failure ? (
        <AppText tone="err" selectable style={cardStyles.note}>
          {STATUSES_OF_REASON.includes(status)
            ? failure
            : `Прошлая отправка не удалась: ${failure}`}
        </AppText>
      ) : null}
      {status === 'sent' && publish_warning ? (
        <AppText tone="warn" selectable style={cardStyles.note}>
          {publish_warning}
        </AppText>
      ) : null}
      {story_error ? (
        <AppText tone="err" numberOfLines={2} style={[cardStyles.note, styles.story]}>
          {`${storyFailure.title}: ${storyFailure.reason}`}
        </AppText>
      ) : null}
    </>
  );
}

const styles = StyleSheet.create({ story: { flexShrink: 1 } });
