import { StyleSheet, View } from 'react-native';
import { AppLink } from '@/ui/kit/AppLink';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius } from '@/ui/tokens';
import type { EmptyText } from './EmptyState';

type Props = {
  message: string;
  onRetry?: () => void;
  /** Leads to where the user can mend it. */
  action?: EmptyText['action'];
};

/** The error with a retry button that fills a screen whose data failed to load. */
export function ErrorBanner({ message, onRetry, action }: Props) {
  const { fills } = useAppTheme();
  return (
    <View style={styles.area}>
      <AppText importantForAccessibility="no" aria-hidden style={styles.sign}>
        ⚠️
      </AppText>
      <AppText variant="row" tone="err" accessibilityRole="alert" centred style={styles.message}>
        {message}
      </AppText>
      {onRetry && (
        <AppPress
          onPress={onRetry}
          haptic="none"
          style={[styles.button, { backgroundColor: fills.accent }]}
        >
          <AppText variant="action" tone="onAccent">
            Повторить
          </AppText>
        </AppPress>
      )}
      {action && <AppLink {...action} style={styles.action} />}
    </View>
  );
}

const styles = StyleSheet.create({
  area: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: 32 },
  sign: { fontSize: 40, marginBottom: 12 },
  message: { lineHeight: 22, marginBottom: 16 },
  action: { alignSelf: 'center', marginTop: 16 },
  button: { paddingHorizontal: 24, paddingVertical: 10, borderRadius: Radius.md },
});
