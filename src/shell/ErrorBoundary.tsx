import { Component, type ErrorInfo, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { clearCachedData } from '@/core/cache/sessionCache';
import { captureCrash } from '@/platform/crashReporter';
import { hideSplash } from '@/platform/screen/splash';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { FontFamily, Radius, Spacing } from '@/ui/tokens';

type Props = { children: ReactNode };
type State = { hasError: boolean; error?: unknown };

/** Shows one calm screen in place of an interface that failed to render. */
export class ErrorBoundary extends Component<Props, State> {
  override state: State = { hasError: false };

  static getDerivedStateFromError(error: unknown): State {
    return { hasError: true, error };
  }

  override componentDidCatch(error: Error, { componentStack }: ErrorInfo) {
    captureCrash(error, { componentStack });
    console.error('[ErrorBoundary]', error?.message, componentStack);
    clearCachedData().catch((failure: Error) => {
      console.warn('[ErrorBoundary] Copies not deleted:', failure.message);
    });
  }

  override render() {
    if (!this.state.hasError) return this.props.children;
    return (
      // If the very first render fails, the splash screen is still up.
      <View style={styles.screen} onLayout={hideSplash}>
        <AppText style={styles.mark}>!</AppText>
        <AppText variant="title" style={styles.title} accessibilityRole="header">
          Что-то пошло не так
        </AppText>
        <AppText style={styles.text}>
          Произошла непредвиденная ошибка. Попробуйте перезагрузить.
        </AppText>
        <AppPress
          onPress={() => this.setState({ hasError: false, error: undefined })}
          style={styles.button}
        >
          <AppText variant="row" weight="semibold" style={styles.buttonText}>
            Перезагрузить
          </AppText>
        </AppPress>
      </View>
    );
  }
}

// Fixed colours, because the theme's provider is inside the boundary.
const styles = StyleSheet.create({
  screen: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    padding: Spacing.xxl,
    backgroundColor: '#0d0d0d',
  },
  mark: { fontFamily: FontFamily.semibold, fontSize: 64, color: '#e11d48' },
  title: { marginTop: Spacing.md, color: '#ffffff', textAlign: 'center' },
  text: {
    marginTop: Spacing.sm,
    marginBottom: Spacing.xl,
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
  buttonText: { color: '#ffffff' },
});
