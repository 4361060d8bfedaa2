import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useOpenVkEntity } from '@/text/useOpenVkEntity';
import { useAppTheme } from '@/ui/ThemeProvider';
import { decodeUrlsInText } from '@/ui/text/decodeUrlsInText';
import { FontSize, Radius, Spacing } from '@/ui/tokens';
import type { PostEditor } from './usePostEditor';

/** The line that the post gets under its text when it goes out. */
export function SourceNote({ editor: { item, sourceLine } }: { editor: PostEditor }) {
  const { colors } = useAppTheme();
  const { openRef } = useOpenVkEntity();
  const { source_url: address } = item;
  if (!sourceLine || !address) return null;
  return (
    <View style={[styles.box, { backgroundColor: colors.g1 }]}>
      <Text style={[styles.title, { color: colors.sub }]}>При публикации будет добавлено:</Text>
      <Pressable onPress={() => void openRef(address)} accessibilityRole="link">
        <Text style={[styles.line, { color: colors.accent }]}>{decodeUrlsInText(sourceLine)}</Text>
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  box: { gap: Spacing.xs, padding: Spacing.md, borderRadius: Radius.md },
  title: { fontSize: FontSize.sm },
  line: { fontSize: FontSize.body, lineHeight: 20 },
});
