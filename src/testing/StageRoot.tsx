/*
 * Wraps a component in the gesture, keyboard, safe area, theme, query and sheet providers and adds
 * the toast overlay, so that it can be drawn without the rest of the app. Nothing is drawn until
 * the fonts are ready and the session has finished loading.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { KeyboardProvider } from 'react-native-keyboard-controller';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { queryClient } from '@/core/cache/sessionCache';
import { useAuth } from '@/core/session/useAuth';
import { useAppFonts } from '@/platform/screen/fonts';
import { BottomSheetHost } from '@/ui/sheets/BottomSheetHost';
import { ThemeProvider } from '@/ui/ThemeProvider';
import { ToastOverlay } from '@/ui/toasts/ToastOverlay';

/** The providers around the app's screens, for a component that `npm run shot` draws by itself. */
export function StageRoot({ children }: { children: ReactNode }) {
  const areFontsReady = useAppFonts();
  // Waits only for loading to end, whether or not somebody is signed in.
  const isSignInKnown = useAuth((state) => !state.isLoading);
  // Comes after both hooks, since React doesn't allow a hook to be skipped on some renders.
  if (!areFontsReady || !isSignInKnown) return null;
  return (
    <GestureHandlerRootView style={styles.fill}>
      <KeyboardProvider>
        <SafeAreaProvider>
          <ThemeProvider>
            <QueryClientProvider client={queryClient}>
              <BottomSheetHost>{children}</BottomSheetHost>
              <ToastOverlay />
            </QueryClientProvider>
          </ThemeProvider>
        </SafeAreaProvider>
      </KeyboardProvider>
    </GestureHandlerRootView>
  );
}

/**
 * Without `flex: 1` the root would shrink to its content.
 */
const styles = StyleSheet.create({ fill: { flex: 1 } });
