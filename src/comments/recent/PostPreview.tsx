/*
 * Turns the text of a commented post into a one-line quote that opens the post when pressed. While
 * the text loads an empty disabled press takes its place, and a missing or blank text renders
 * nothing.
 */
import { StyleSheet } from 'react-native';
import { getCommunityNumber } from '@/core/community/communityIds';
import { useNavigationActions } from '@/navigation/TabNavigationContext';
import { getVisibleText } from '@/text/parseContentText';
import { cutText } from '@/ui/format/cutText';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';

const MAX_LENGTH = 60;

type Props = {
  groupId: string | null;
  postId: number;
  text: unknown;
  /** Reserves the line while the text loads, so that the comments don't jump. */
  isLoading: boolean;
};

/** A quote of the commented post. A press opens the post. */
export function PostPreview({ groupId, postId, text, isLoading }: Props) {
  const { openOverlay } = useNavigationActions();
  if (isLoading) return <AppPress disabled ownLook aria-hidden style={styles.press} />;
  if (typeof text !== 'string' || text.trim() === '') return null;
  // Twice the quote's length is asked for, 120, because collapsing runs of whitespace can shorten
  // the text. A result of 60 characters stays whole, and one of 61 is cut and gets the dots.
  const visibleText = getVisibleText(text, MAX_LENGTH * 2).replace(/\s+/g, ' ');
  const quote =
    visibleText.length > MAX_LENGTH ? `${cutText(visibleText, MAX_LENGTH)}...` : visibleText;
  // Without a number the press is disabled, so no post id is opened with a gap in it. Number 123
  // and post 45 give "-123_45".
  const number = getCommunityNumber(groupId);
  return (
    <AppPress
      onPress={() => openOverlay('wall_post', { vk_post_id: `-${number}_${postId}` })}
      disabled={!number}
      ownLook
      accessibilityLabel={`Запись: ${quote}`}
      style={styles.press}
    >
      <AppText variant="note" tone="sub" numberOfLines={1} style={styles.quote}>
        {quote}
      </AppText>
    </AppPress>
  );
}

const styles = StyleSheet.create({
  press: { marginVertical: -Spacing.xs },
  quote: { fontStyle: 'italic' },
});
