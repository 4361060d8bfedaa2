import { Component, type ErrorInfo, type ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { forgetLoaded } from '@/core/cache/sessionCache';
import { captureCrash } from '@/platform/crashReporter';
import { FontFamily, FontSize, Radius, Spacing } from '@/ui/tokens';

type Props = { children: ReactNode };
type State = { hasError: boolean; error?: unknown };

/** Shows one calm screen in place of an interface that failed to draw. */
export class ErrorBoundary extends Component<Props, State> {
  override state: State = { hasError: false };

  static getDerivedStateFromError(error: unknown): State {
    return { hasError: true, error };
  }

  override componentDidCatch(error: Error, { componentStack }: ErrorInfo) {
    captureCrash(error, { componentStack });
    console.error('[ErrorBoundary]', error?.message, componentStack);
    forgetLoaded().catch((failure: Error) => {
      console.warn('[ErrorBoundary] Copies not deleted:', failure.message);
    });
  }

  override render() {
    if (!this.state.hasError) return this.props.children;
    return (
      <View style={styles.screen}>
        <Text style={styles.mark}>!</Text>
        <Text style={styles.title} accessibilityRole="header">
          Что-то пошло не так
        </Text>
        <Text style={styles.text}>Произошла непредвиденная ошибка. Попробуйте перезагрузить.</Text>
        <Pressable
          accessibilityRole="button"
          onPress={() => this.setState({ hasError: false, error: undefined })}
          style={styles.button}
        >
          <Text style={styles.buttonText}>Перезагрузить</Text>
        </Pressable>
      </View>
    );
  }
}

// Fixed colours: it stands outside the theme.
const styles = StyleSheet.create({
  screen: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    padding: Spacing.xxl,
    backgroundColor: '#0d0d0d',
  },
  mark: { fontFamily: FontFamily.semibold, fontSize: 64, color: '#e11d48' },
  title: {
    marginTop: Spacing.md,
    fontFamily: FontFamily.semibold,
    fontSize: FontSize.xxl,
    color: '#ffffff',
    textAlign: 'center',
  },
  text: {
    marginTop: Spacing.sm,
    marginBottom: Spacing.xl,
    fontFamily: FontFamily.regular,
    fontSize: FontSize.body,
    lineHeight: 20,
    color: '#888888',
    textAlign: 'center',
  },
  button: {
    minHeight: 48,
    justifyContent: 'center',
    paddingHorizontal: Spacing.xl,
    borderRadius: Radius.md,
    backgroundColor: '#e11d48',
  },
  buttonText: { fontFamily: FontFamily.semibold, fontSize: FontSize.lg, color: '#ffffff' },
});
