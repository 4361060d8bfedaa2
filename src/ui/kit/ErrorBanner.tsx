/*
 * Centres a warning sign, the message and, if the parent can retry, a button. The banner keeps no
 * state: it stays until the parent stops rendering it, also after a press on the button.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontSize, Radius } from '@/ui/tokens';

/** Fills a screen or tab whose data failed to load. */
export function ErrorBanner({ message, onRetry }: { message: string; onRetry?: () => void }) {
  const { colors, theme } = useAppTheme();
  // The sign is hidden from screen readers by both properties, so that they hear the message
  // alone; its alert role has it announced when it appears.
  return (
    <View style={[styles.area, { backgroundColor: theme.background }]}>
      <Text
        style={[styles.sign, { color: theme.error }]}
        importantForAccessibility="no"
        aria-hidden
      >
        ⚠️
      </Text>
      <Text accessibilityRole="alert" style={[styles.message, { color: theme.error }]}>
        {message}
      </Text>
      {onRetry && (
        <Pressable
          onPress={onRetry}
          hitSlop={8}
          accessibilityRole="button"
          style={({ pressed }) => [
            styles.button,
            { backgroundColor: colors.accent },
            pressed && styles.pressed,
          ]}
        >
          <Text style={[styles.retry, { color: colors.onAccent }]}>Повторить</Text>
        </Pressable>
      )}
    </View>
  );
}

/**
 * `flex: 1` fills only the space that the parent offers, so the parent needs a height of its own
 * for the message to stand in the middle.
 */
const styles = StyleSheet.create({
  area: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: 32 },
  sign: { fontSize: 40, marginBottom: 12 },
  message: { fontSize: FontSize.lg, lineHeight: 22, textAlign: 'center', marginBottom: 16 },
  button: { paddingHorizontal: 24, paddingVertical: 10, borderRadius: Radius.md },
  pressed: { opacity: 0.7 },
  retry: { fontSize: FontSize.body, fontWeight: '600' },
});
