import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { getTint } from '@/ui/colors/ink';
import { SpokenText } from '@/ui/kit/SpokenText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

type Props = {
  /** Written on this side of the chat. */
  isOwn: boolean;
  /** Who wrote it, for screen readers; undefined where a text in the bubble or the button around it tells so. */
  author: string | undefined;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
};

/** One message of a chat: one's own on the right, the other's on the left. */
export function ChatBubble({ isOwn, author, style, children }: Props) {
  const { colors } = useAppTheme();
  return (
    <View
      // Read as one, up to the buttons and the texts that can be selected, which follow by themselves.
      accessible={author !== undefined}
      style={[
        styles.bubble,
        isOwn
          ? [styles.own, { backgroundColor: getTint(colors.accent) }]
          : [styles.other, { backgroundColor: colors.g1 }],
        style,
      ]}
    >
      {author !== undefined && <SpokenText>{author}</SpokenText>}
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  bubble: {
    maxWidth: '80%',
    marginHorizontal: Spacing.lg,
    marginVertical: 3,
    paddingHorizontal: Spacing.md,
    paddingVertical: Spacing.sm,
    borderRadius: Radius.lg,
  },
  own: { alignSelf: 'flex-end', borderBottomRightRadius: Radius.none },
  other: { alignSelf: 'flex-start', borderBottomLeftRadius: Radius.none },
});
