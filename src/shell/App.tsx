import { StyleSheet } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { KeyboardProvider } from 'react-native-keyboard-controller';
import { initialWindowMetrics, SafeAreaProvider } from 'react-native-safe-area-context';
import { useAuth } from '@/core/session/useAuth';
import { useAppFonts } from '@/platform/screen/fonts';
import { AccountRoot } from './AccountRoot';
import { ErrorBoundary } from './ErrorBoundary';

export function App() {
  const areFontsReady = useAppFonts();
  const isSignInKnown = useAuth((state) => !state.isLoading);
  const cacheSessionId = useAuth((state) => state.cacheSessionId);

  // The splash screen stays until then.
  if (!areFontsReady || !isSignInKnown) return null;
  return (
    <ErrorBoundary>
      <GestureHandlerRootView style={styles.fill}>
        <KeyboardProvider>
          <SafeAreaProvider initialMetrics={initialWindowMetrics}>
            <AccountRoot key={cacheSessionId} cacheSessionId={cacheSessionId} />
          </SafeAreaProvider>
        </KeyboardProvider>
      </GestureHandlerRootView>
    </ErrorBoundary>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
