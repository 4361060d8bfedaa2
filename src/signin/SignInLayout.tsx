import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { AppText } from '@/ui/kit/AppText';
import { KeyboardScreen } from '@/ui/layout/KeyboardScreen';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import { ProductLogo } from './ProductLogo';
import { RoseGlow } from './RoseGlow';

type Props = {
  title?: string;
  /** Explains why the user has to sign in again. */
  note?: string;
  children: ReactNode;
  /** Why the last request failed, unless a field shows it. */
  error: string | null;
  /** Below the error: the main button, then links. */
  actions: ReactNode;
  /** Stays at the bottom edge. */
  footer: ReactNode;
};

export function SignInLayout({ title, note, children, error, actions, footer }: Props) {
  const { colors } = useAppTheme();
  const insets = useSafeAreaInsets();
  const edges = {
    paddingTop: insets.top + Spacing.xl,
    paddingBottom: insets.bottom + Spacing.lg,
  };
  return (
    <View style={[styles.screen, { backgroundColor: colors.bg }]}>
      <RoseGlow />
      <KeyboardScreen>
        <ScrollView
          keyboardShouldPersistTaps="handled"
          showsVerticalScrollIndicator={false}
          contentContainerStyle={[styles.page, edges]}
        >
          <View style={styles.form}>
            <View style={styles.logo}>
              <ProductLogo />
            </View>
            {title && (
              <AppText variant="title" accessibilityRole="header" centred style={styles.title}>
                {title}
              </AppText>
            )}
            {note && (
              <AppText tone="sub" centred style={styles.note}>
                {note}
              </AppText>
            )}
            {children}
            {error && (
              <AppText
                tone="err"
                accessibilityRole="alert"
                aria-live="polite"
                centred
                style={styles.error}
              >
                {error}
              </AppText>
            )}
            <View style={styles.actions}>{actions}</View>
          </View>
          <View style={styles.footer}>{footer}</View>
        </ScrollView>
      </KeyboardScreen>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  page: {
    flexGrow: 1,
    width: '100%',
    maxWidth: 440,
    alignSelf: 'center',
    paddingHorizontal: Spacing.xl,
  },
  form: { flexGrow: 1, justifyContent: 'center', gap: Spacing.md },
  logo: { marginBottom: Spacing.xxl },
  title: { marginBottom: Spacing.xs },
  note: { lineHeight: 20, marginBottom: Spacing.xs },
  error: { lineHeight: 20 },
  actions: { marginTop: Spacing.xs, gap: Spacing.sm },
  footer: { paddingTop: Spacing.lg },
});
