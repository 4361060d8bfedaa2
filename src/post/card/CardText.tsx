import { useRecyclingState } from '@shopify/flash-list';
import { StyleSheet, View } from 'react-native';
import { contentTextLength } from '@/text/parseContentText';
import { renderVkText } from '@/text/renderVkText';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';

type Props = {
  /** Whose text it is: another owner's begins folded again. */
  owner: string;
  text: string;
  searchQuery?: string;
  /** Folds the text whenever it changes. */
  resetKey?: number;
  /** How many letters are shown of a folded text. */
  budget?: number;
  /** What unfolds it. */
  more?: string;
  /** What folds it again; without this it stays unfolded. */
  less?: string;
  onOpenRef: (ref: string, name?: string) => void;
};

/** A post's text with its links: the beginning, and the rest on request. */
export function CardText({
  owner,
  text,
  searchQuery,
  resetKey = 0,
  budget = 200,
  more = 'Читать дальше',
  less,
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
      {isCut && <AppLink title={more} onPress={() => setIsExpanded(true)} />}
      {isLong && isExpanded && less && (
        <AppLink title={less} onPress={() => setIsExpanded(false)} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({ text: { lineHeight: 22 } });
