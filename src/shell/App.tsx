import { PersistQueryClientProvider } from '@tanstack/react-query-persist-client';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { KeyboardProvider } from 'react-native-keyboard-controller';
import { initialWindowMetrics, SafeAreaProvider } from 'react-native-safe-area-context';
import { shouldPersistQuery } from '@/core/cache/persistedQueries';
import { getSessionCache } from '@/core/cache/sessionCache';
import { useAuth } from '@/core/session/useAuth';
import { buildSettings } from '@/platform/build/buildSettings';
import { useAppFonts } from '@/platform/screen/fonts';
import { hideSplash } from '@/platform/screen/splash';
import { SignInScreens } from '@/signin/SignInScreens';
import { SupportSheet } from '@/support/SupportSheet';
import { BottomSheetHost } from '@/ui/sheets/BottomSheetHost';
import { ThemeProvider } from '@/ui/ThemeProvider';
import { ToastOverlay } from '@/ui/toasts/ToastOverlay';
import { EntryGate } from './EntryGate';
import { ErrorBoundary } from './ErrorBoundary';
import { MainAppContent } from './MainAppContent';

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

const DAY_MS = 86_400_000;

/** All that belongs to one account session: mounted anew with every session, so nothing of the last one is left. */
function AccountRoot({ cacheSessionId }: { cacheSessionId: string }) {
  const [{ queryClient, persister, accessToken }] = useState(() => ({
    ...getSessionCache(),
    accessToken: useAuth.getState().accessToken,
  }));
  return (
    <ThemeProvider accessToken={accessToken} cacheSessionId={cacheSessionId}>
      <PersistQueryClientProvider
        client={queryClient}
        persistOptions={{
          persister,
          maxAge: DAY_MS,
          dehydrateOptions: {
            shouldDehydrateQuery: shouldPersistQuery,
            shouldDehydrateMutation: () => false,
          },
        }}
      >
        <View style={styles.fill} onLayout={hideSplash}>
          <BottomSheetHost>
            <AuthGate />
            <SupportSheet />
          </BottomSheetHost>
          <ToastOverlay />
        </View>
      </PersistQueryClientProvider>
    </ThemeProvider>
  );
}

function AuthGate() {
  const isAuthenticated = useAuth((state) => state.isAuthenticated);
  if (!isAuthenticated) return <SignInScreens />;
  if (!buildSettings.wizardOnStart) return <MainAppContent />;
  return <EntryGate />;
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
