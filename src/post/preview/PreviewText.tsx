/*
 * Renders a VK text cut to a limited length, with a link that reveals the rest. Expanding is one
 * way: the state goes from false to true and stays so until the component is unmounted, even if
 * the text changes.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { contentTextLength } from '@/text/contentTextLength';
import { renderVkText } from '@/text/renderVkText';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';

const SHORT_LENGTH = 200;

type Props = { text: string; onOpenVkRef: (ref: string, caption: string) => void };

/** The text as the wall shows it: its beginning, and the rest on request. */
export function PreviewText({ text, onOpenVkRef }: Props) {
  const { colors } = useAppTheme();
  const [isExpanded, setIsExpanded] = useState(false);
  // The length is that of contentTextLength, not of the raw string. Exactly 200 is shown whole;
  // 201 is cut.
  const isCut = !isExpanded && contentTextLength(text) > SHORT_LENGTH;
  // Undefined lifts the limit for renderVkText.
  const budget = isCut ? SHORT_LENGTH : undefined;
  return (
    <>
      <AppText variant="row" selectable style={styles.text}>
        {renderVkText(text, colors.text, colors.accent, { onOpenVkRef }, '', budget)}
        {isCut && '...'}
      </AppText>
      {isCut && (
        <AppPress onPress={() => setIsExpanded(true)} hitSlop={Spacing.md} style={styles.more}>
          <AppText variant="row" tone="accent" style={styles.text}>
            Читать дальше
          </AppText>
        </AppPress>
      )}
    </>
  );
}

/**
 * The negative margin draws the link closer to the text above.
 */
const styles = StyleSheet.create({
  text: { lineHeight: 21 },
  more: { alignSelf: 'flex-start', marginTop: -Spacing.sm },
});
