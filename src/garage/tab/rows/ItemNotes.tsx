import { StyleSheet } from 'react-native';
import { cardStyles } from '@/post/card/CardHeader';
import type { GarageItem } from '@/records/posts/garage';
import { AppText } from '@/ui/kit/AppText';

const SAYS_IT_ITSELF = ['failed', 'sent', 'vk_managed'];

/** What went wrong with a post, or was remarked about it. */
export function ItemNotes({ item }: { item: GarageItem }) {
  const { status, fail_reason, publish_warning, story_error } = item;
  return (
    <>
      {fail_reason ? (
        <AppText tone="err" selectable style={cardStyles.note}>
          {SAYS_IT_ITSELF.includes(status)
            ? fail_reason
            : `Прошлая отправка не удалась: ${fail_reason}`}
        </AppText>
      ) : null}
      {status === 'sent' && publish_warning ? (
        <AppText tone="warn" selectable style={cardStyles.note}>
          {publish_warning}
        </AppText>
      ) : null}
      {story_error ? (
        <AppText tone="err" numberOfLines={2} style={[cardStyles.note, styles.story]}>
          {`История не вышла: ${story_error}`}
        </AppText>
      ) : null}
    </>
  );
}

const styles = StyleSheet.create({ story: { flexShrink: 1 } });
