import { StyleSheet } from 'react-native';
import { normalizeGroupId } from '@/core/community/communityIds';
import { useNavigationActions } from '@/navigation/TabNavigationContext';
import { getVisibleText } from '@/text/parseContentText';
import { cutText } from '@/ui/format/cutText';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';

const SHOWN = 60;

type Props = {
  groupId: string | null;
  postId: number;
  text: unknown;
  /** The text is on its way: its line is held free, so that it moves nothing when it comes. */
  isAwaited: boolean;
};

/** The post that a comment was written under; a press opens it. */
export function PostLine({ groupId, postId, text, isAwaited }: Props) {
  const { openOverlay } = useNavigationActions();
  if (isAwaited) return <AppPress disabled ownLook aria-hidden style={styles.press} />;
  if (typeof text !== 'string' || text.trim() === '') return null;
  const words = getVisibleText(text, SHOWN * 2).replace(/\s+/g, ' ');
  const line = words.length > SHOWN ? `${cutText(words, SHOWN)}...` : words;
  const number = groupId && normalizeGroupId(groupId);
  return (
    <AppPress
      onPress={() => openOverlay('wall_post', { vk_post_id: `-${number}_${postId}` })}
      disabled={!number || !/^\d+$/.test(number)}
      ownLook
      accessibilityLabel={`Запись: ${line}`}
      style={styles.press}
    >
      <AppText variant="note" tone="sub" numberOfLines={1} style={styles.line}>
        {line}
      </AppText>
    </AppPress>
  );
}

const styles = StyleSheet.create({
  press: { marginVertical: -Spacing.xs },
  line: { fontStyle: 'italic' },
});
