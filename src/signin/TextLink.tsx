/*
 * Shows a centred line of text that is one press target, with an optional question ahead of the
 * link's title.
 */
import { StyleSheet, Text } from 'react-native';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontFamily, Spacing } from '@/ui/tokens';

type Props = {
  /** A question before the link, part of the same line. */
  question?: string;
  title: string;
  onPress: () => void;
};

export function TextLink({ question, title, onPress }: Props) {
  const { ink } = useAppTheme();
  // Only a title that follows a question gets the accent and the semibold font, to stand out from
  // it; alone, it keeps the line's sub tone. A press on the question counts too.
  return (
    <AppPress onPress={onPress} style={styles.link}>
      <AppText tone="sub" style={styles.text}>
        {question && `${question} `}
        <Text style={question && { fontFamily: FontFamily.semibold, color: ink.accent }}>
          {title}
        </Text>
      </AppText>
    </AppPress>
  );
}

const styles = StyleSheet.create({
  link: {
    alignSelf: 'center',
    minHeight: 44,
    justifyContent: 'center',
    paddingHorizontal: Spacing.md,
    paddingVertical: Spacing.sm,
  },
  text: { lineHeight: 20, textAlign: 'center' },
});
