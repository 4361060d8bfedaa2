/*
 * Shows a failed refresh as one line of text that retries when pressed.
 */
import { Pressable, StyleSheet, Text } from 'react-native';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontSize, Spacing } from '@/ui/tokens';

/** Tells that the last refresh failed, while the list stays as it was. */
export function RefreshProblem({ text, onRetry }: { text: string; onRetry: () => void }) {
  const { colors } = useAppTheme();
  // The whole line is the button, not just the coloured word, so the inner text needs no handler
  // of its own. The live region lets Android announce the message when it appears, without moving
  // the focus.
  return (
    <Pressable
      onPress={onRetry}
      accessibilityRole="button"
      accessibilityLabel={`${text}. Повторить обновление Гаража`}
      aria-live="polite"
      style={({ pressed }) => [styles.line, pressed && styles.pressed]}
    >
      <Text style={[styles.text, { color: colors.warn }]}>
        {text} · <Text style={[styles.retry, { color: colors.accent }]}>Повторить</Text>
      </Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  line: { paddingHorizontal: Spacing.lg, paddingBottom: Spacing.sm },
  pressed: { opacity: 0.7 },
  text: { fontSize: FontSize.md, lineHeight: 18 },
  retry: { fontWeight: '600' },
});
