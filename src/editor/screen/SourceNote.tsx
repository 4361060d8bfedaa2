import { StyleSheet, View } from 'react-native';
import { useOpenVkEntity } from '@/text/links/useOpenVkEntity';
import { decodeUrlsInText } from '@/ui/format/decodeUrlsInText';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';
import type { PostEditor } from './usePostEditor';

/** The line with the source that is added to the text when the post is published. */
export function SourceNote({ editor: { item, sourceLine } }: { editor: PostEditor }) {
  const { colors } = useAppTheme();
  const { openRef } = useOpenVkEntity();
  const { source_url: address } = item;
  if (!sourceLine || !address) return null;
  return (
    <View style={[styles.box, { backgroundColor: colors.g1 }]}>
      <AppText variant="note" tone="sub">
        При публикации будет добавлено:
      </AppText>
      <AppPress onPress={() => void openRef(address)} accessibilityRole="link">
        <AppText tone="accent" style={styles.line}>
          {decodeUrlsInText(sourceLine)}
        </AppText>
      </AppPress>
    </View>
  );
}

const styles = StyleSheet.create({
  box: { gap: Spacing.xs, padding: Spacing.md, borderRadius: Radius.md },
  line: { lineHeight: 20 },
});
