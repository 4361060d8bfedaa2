import { useRecyclingState } from '@shopify/flash-list';
import { StyleSheet, View } from 'react-native';
import { contentTextLength } from '@/text/parseContentText';
import { renderVkText } from '@/text/renderVkText';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';

type Props = {
  /** Id of the post: a recycled card with another one starts collapsed. */
  owner: string;
  text: string;
  searchQuery?: string;
  /** A new value collapses the text. */
  resetKey?: number;
  /** How many characters of a collapsed text are shown. */
  budget?: number;
  /** The label of the button that expands it. */
  expandLabel?: string;
  /** The label of the button that collapses it again; by default there is none. */
  collapseLabel?: string;
  onOpenRef: (ref: string, name?: string) => void;
};

/** The text of a post with its links. A long one is collapsed. */
export function CardText({
  owner,
  text,
  searchQuery,
  resetKey = 0,
  budget = 200,
  expandLabel = 'Читать дальше',
  collapseLabel,
  onOpenRef,
}: Props) {
  const { ink } = useAppTheme();
  const [isExpanded, setIsExpanded] = useRecyclingState(false, [owner, resetKey]);
  const isLong = contentTextLength(text) > budget;
  const isCut = !isExpanded && isLong;
  return (
    <View>
      <AppText variant="row" selectable style={styles.text}>
        {renderVkText(
          text,
          ink.text,
          ink.accent,
          { onOpenVkRef: onOpenRef },
          searchQuery,
          isCut ? budget : undefined,
        )}
        {isCut && '...'}
      </AppText>
      {isCut && <AppLink title={expandLabel} onPress={() => setIsExpanded(true)} />}
      {isLong && isExpanded && collapseLabel && (
        <AppLink title={collapseLabel} onPress={() => setIsExpanded(false)} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({ text: { lineHeight: 22 } });
