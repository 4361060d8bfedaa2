import { useRecyclingState } from '@shopify/flash-list';
import { StyleSheet, View } from 'react-native';
import { contentTextLength } from '@/text/contentTextLength';
import { renderVkText } from '@/text/renderVkText';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';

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
  const { ink } = useAppTheme();
  const [isExpanded, setIsExpanded] = useRecyclingState(false, [owner, resetKey]);
  const isCut = !isExpanded && contentTextLength(text) > BUDGET;
  return (
    <View>
      <AppText variant="row" selectable style={styles.text}>
        {renderVkText(
          text,
          ink.text,
          ink.accent,
          { onOpenVkRef: onOpenRef },
          searchQuery,
          isCut ? BUDGET : undefined,
        )}
        {isCut && '...'}
      </AppText>
      {isCut && <AppLink title="Читать дальше" onPress={() => setIsExpanded(true)} />}
    </View>
  );
}

const styles = StyleSheet.create({ text: { lineHeight: 22 } });
