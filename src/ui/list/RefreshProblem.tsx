import { StyleSheet, Text, View } from 'react-native';
import { AppLink } from '@/ui/kit/AppLink';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontFamily, Spacing } from '@/ui/tokens';
import type { EmptyText } from './EmptyState';

type Props = {
  text: string;
  onRetry: () => void;
  /** For screen readers: what the press retries. */
  retryLabel?: string;
  /** Leads to where the user can mend it. */
  action?: EmptyText['action'];
};

/** A line above or below a list that tells of a failed refetch; a press retries it. */
export function RefreshProblem({ text, onRetry, retryLabel = 'Повторить', action }: Props) {
  const { ink } = useAppTheme();
  const line = (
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
  if (!action) return line;
  return (
    <View>
      {line}
      <AppLink {...action} style={styles.action} />
    </View>
  );
}

const styles = StyleSheet.create({
  line: { paddingHorizontal: Spacing.lg, paddingBottom: Spacing.sm },
  text: { lineHeight: 19 },
  action: { alignSelf: 'flex-start', marginHorizontal: Spacing.lg, marginBottom: Spacing.sm },
  retry: { fontFamily: FontFamily.semibold },
});
