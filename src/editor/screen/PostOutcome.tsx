import { StyleSheet, Text, View } from 'react-native';
import { OriginBadge } from '@/garage/tab/rows/OriginBadge';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontSize, Radius, Spacing } from '@/ui/tokens';
import type { PostEditor } from './usePostEditor';

/** What happened to the post so far, before anything else is done with it. */
export function PostNotes({ editor: { item, isEditable, isSent } }: { editor: PostEditor }) {
  const { colors } = useAppTheme();
  const { status, fail_reason, publish_warning, origin_vk_ref, origin_cleared_at } = item;
  const isFailure = status === 'failed' || isSent;
  const notes = [
    fail_reason && {
      text: `${isFailure ? 'Ошибка' : 'Прошлая отправка не удалась'}: ${fail_reason}`,
      color: colors.err,
    },
    publish_warning && { text: `Вышел, но: ${publish_warning}`, color: colors.warn },
    item.is_ad && !isEditable && { text: 'Рекламные записи правит владелец', color: colors.sub },
    isSent && item.story_only && { text: 'Только история', color: colors.sub },
  ].filter((note) => typeof note === 'object' && note !== null);
  if (notes.length === 0 && !origin_vk_ref) return null;
  return (
    <View style={styles.notes}>
      {notes.map(({ text, color }) => (
        <View key={text} style={[styles.note, { backgroundColor: colors.g1, borderColor: color }]}>
          <Text selectable style={[styles.text, { color }]}>
            {text}
          </Text>
        </View>
      ))}
      <OriginBadge originVkRef={origin_vk_ref} originClearedAt={origin_cleared_at} />
    </View>
  );
}

const styles = StyleSheet.create({
  notes: { gap: Spacing.sm },
  note: {
    paddingHorizontal: Spacing.md,
    paddingVertical: Spacing.sm,
    borderRadius: Radius.md,
    borderLeftWidth: 3,
  },
  text: { fontSize: FontSize.body, lineHeight: 20 },
});
