import { useState } from 'react';
import { Pressable, StyleSheet, Text } from 'react-native';
import { contentTextLength } from '@/text/contentTextLength';
import { renderVkText } from '@/text/renderVkText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontSize, Spacing } from '@/ui/tokens';

const SHORT_LENGTH = 200;

type Props = { text: string; onOpenVkRef: (ref: string, caption: string) => void };

/** The text as the wall shows it: its beginning, and the rest on request. */
export function PreviewText({ text, onOpenVkRef }: Props) {
  const { colors } = useAppTheme();
  const [isExpanded, setIsExpanded] = useState(false);
  const isCut = !isExpanded && contentTextLength(text) > SHORT_LENGTH;
  const budget = isCut ? SHORT_LENGTH : undefined;
  return (
    <>
      <Text selectable style={[styles.text, { color: colors.text }]}>
        {renderVkText(text, colors.text, colors.accent, { onOpenVkRef }, '', budget)}
        {isCut && '...'}
      </Text>
      {isCut && (
        <Pressable
          onPress={() => setIsExpanded(true)}
          accessibilityRole="button"
          hitSlop={Spacing.md}
          style={styles.more}
        >
          <Text style={[styles.text, { color: colors.accent }]}>Читать дальше</Text>
        </Pressable>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  text: { fontSize: FontSize.lg, lineHeight: 21 },
  more: { alignSelf: 'flex-start', marginTop: -Spacing.sm },
});
