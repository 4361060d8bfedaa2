import { PersistQueryClientProvider } from '@tanstack/react-query-persist-client';
import { Text, View } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { KeyboardProvider } from 'react-native-keyboard-controller';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { getSessionCache } from '@/core/cache/sessionCache';
import { useAppFonts } from '@/platform/screen/fonts';
import { BottomSheetHost } from '@/ui/sheets/BottomSheetHost';
import { ThemeProvider } from '@/ui/ThemeProvider';

/** An app with only the providers, whose time the benchmarks compare with the whole app's. */
export function App() {
  const areFontsReady = useAppFonts();
  if (!areFontsReady) return null;
  const { queryClient, persister } = getSessionCache();
  return (
    <GestureHandlerRootView>
      <KeyboardProvider>
        <SafeAreaProvider>
          <ThemeProvider>
            <PersistQueryClientProvider client={queryClient} persistOptions={{ persister }}>
              <BottomSheetHost>
                <View role="tab">
                  <Text>Razude</Text>
                </View>
              </BottomSheetHost>
            </PersistQueryClientProvider>
          </ThemeProvider>
        </SafeAreaProvider>
      </KeyboardProvider>
    </GestureHandlerRootView>
  );
}
