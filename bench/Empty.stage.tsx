import { PersistQueryClientProvider } from '@tanstack/react-query-persist-client';
import { Text } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { KeyboardProvider } from 'react-native-keyboard-controller';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { getSessionCache } from '@/core/sessionCache';
import { useAppFonts } from '@/platform/fonts';
import { BottomSheetHost } from '@/ui/kit/BottomSheetHost';
import { ThemeProvider } from '@/ui/ThemeProvider';

const { queryClient, persister } = getSessionCache();

/** The app's providers around nothing: no start can be faster than this one. */
export function App() {
  if (!useAppFonts()) return null;
  return (
    <GestureHandlerRootView>
      <KeyboardProvider>
        <SafeAreaProvider>
          <ThemeProvider>
            <PersistQueryClientProvider client={queryClient} persistOptions={{ persister }}>
              <BottomSheetHost>
                <Text role="tab">Гараж</Text>
              </BottomSheetHost>
            </PersistQueryClientProvider>
          </ThemeProvider>
        </SafeAreaProvider>
      </KeyboardProvider>
    </GestureHandlerRootView>
  );
}
