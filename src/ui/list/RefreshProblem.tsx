import { StyleSheet, Text } from 'react-native';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontFamily, Spacing } from '@/ui/tokens';

type Props = {
  text: string;
  onRetry: () => void;
  /** For screen readers: what the press retries. */
  retryLabel?: string;
};

/** A line above or below a list that tells of a failed refetch; a press retries it. */
export function RefreshProblem({ text, onRetry, retryLabel = 'Повторить' }: Props) {
  const { ink } = useAppTheme();
  return (
    <AppPress
      onPress={onRetry}
      accessibilityLabel={`${text}. ${retryLabel}`}
      aria-live="polite"
      style={styles.line}
    >
      <AppText tone="warn" style={styles.text}>
        {text} · <Text style={[styles.retry, { color: ink.accent }]}>Повторить</Text>
      </AppText>
    </AppPress>
  );
}

const styles = StyleSheet.create({
  line: { paddingHorizontal: Spacing.lg, paddingBottom: Spacing.sm },
  text: { lineHeight: 19 },
  retry: { fontFamily: FontFamily.semibold },
});
