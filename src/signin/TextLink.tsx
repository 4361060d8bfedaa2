import { Pressable, StyleSheet, Text } from 'react-native';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontSize, Spacing } from '@/ui/tokens';

type Props = {
  /** A question before the link, part of the same line. */
  question?: string;
  title: string;
  onPress: () => void;
};

export function TextLink({ question, title, onPress }: Props) {
  const { colors } = useAppTheme();
  return (
    <Pressable
      onPress={onPress}
      accessibilityRole="button"
      style={({ pressed }) => [styles.link, pressed && styles.pressed]}
    >
      <Text style={[styles.text, { color: colors.sub }]}>
        {question && `${question} `}
        <Text style={question && [styles.strong, { color: colors.accent }]}>{title}</Text>
      </Text>
    </Pressable>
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
  pressed: { opacity: 0.6 },
  text: { fontSize: FontSize.body, lineHeight: 20, textAlign: 'center' },
  strong: { fontWeight: '600' },
});
