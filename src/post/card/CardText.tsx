import { useRecyclingState } from '@shopify/flash-list';
import { StyleSheet, Text, View } from 'react-native';
import { contentTextLength } from '@/text/contentTextLength';
import { renderVkText } from '@/text/renderVkText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontSize, Spacing } from '@/ui/tokens';

const BUDGET = 200;

type Props = {
  /** Whose text it is: another owner's begins folded again. */
  owner: string;
  text: string;
  searchQuery?: string;
  /** Folds the text whenever it changes. */
  resetKey?: number;
  onOpenRef: (ref: string, name?: string) => void;
};

/** A post's text with its links: the beginning, and the rest on request. */
export function CardText({ owner, text, searchQuery, resetKey = 0, onOpenRef }: Props) {
  const { colors } = useAppTheme();
  const [isExpanded, setIsExpanded] = useRecyclingState(false, [owner, resetKey]);
  const isCut = !isExpanded && contentTextLength(text) > BUDGET;
  return (
    <View>
      <Text selectable style={[styles.text, { color: colors.text }]}>
        {renderVkText(
          text,
          colors.text,
          colors.accent,
          { onOpenVkRef: onOpenRef },
          searchQuery,
          isCut ? BUDGET : undefined,
        )}
        {isCut && '...'}
      </Text>
      {isCut && (
        <Text
          accessibilityRole="button"
          onPress={() => setIsExpanded(true)}
          style={[styles.more, { color: colors.accent }]}
        >
          Читать дальше
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  text: { fontSize: FontSize.lg, lineHeight: 21 },
  more: {
    alignSelf: 'flex-start',
    paddingVertical: Spacing.xs,
    fontSize: FontSize.md,
    fontWeight: '600',
  },
});
