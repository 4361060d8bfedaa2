import { StyleSheet, Text } from 'react-native';
import { cardStyles } from '@/post/card/CardHeader';
import type { GarageItem } from '@/records/garage';
import { useAppTheme } from '@/ui/ThemeProvider';

const SAYS_IT_ITSELF = ['failed', 'sent', 'vk_managed'];

/** What went wrong with a post, or was remarked about it. */
export function ItemNotes({ item }: { item: GarageItem }) {
  const { colors } = useAppTheme();
  const { status, fail_reason, publish_warning, story_error } = item;
  return (
    <>
      {fail_reason ? (
        <Text selectable style={[cardStyles.note, { color: colors.err }]}>
          {SAYS_IT_ITSELF.includes(status)
            ? fail_reason
            : `Прошлая отправка не удалась: ${fail_reason}`}
        </Text>
      ) : null}
      {status === 'sent' && publish_warning ? (
        <Text selectable style={[cardStyles.note, { color: colors.warn }]}>
          {publish_warning}
        </Text>
      ) : null}
      {story_error ? (
        <Text numberOfLines={2} style={[cardStyles.note, styles.story, { color: colors.err }]}>
          {`История не вышла: ${story_error}`}
        </Text>
      ) : null}
    </>
  );
}

const styles = StyleSheet.create({ story: { flexShrink: 1 } });
