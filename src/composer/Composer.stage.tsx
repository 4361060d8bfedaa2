import { QueryClientProvider } from '@tanstack/react-query';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { KeyboardProvider } from 'react-native-keyboard-controller';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { ActiveGroupProvider } from '@/core/activeGroup';
import { getSessionCache } from '@/core/sessionCache';
import { useAuth } from '@/core/useAuth';
import { useAppFonts } from '@/platform/fonts';
import { AppButton } from '@/ui/kit/AppButton';
import { BottomSheetHost } from '@/ui/kit/BottomSheetHost';
import { ThemeProvider, useAppTheme } from '@/ui/ThemeProvider';
import { ToastOverlay } from '@/ui/ToastOverlay';
import { Spacing } from '@/ui/tokens';
import CreativityScreen from './CreativityScreen';

/** The composer alone: `npm run shot -- src/composer/Composer.stage.tsx`. */
export function App() {
  const areFontsReady = useAppFonts();
  const isSignedIn = useAuth((state) => state.isAuthenticated);
  if (!areFontsReady || !isSignedIn) return null;
  return (
    <GestureHandlerRootView style={styles.fill}>
      <KeyboardProvider>
        <SafeAreaProvider>
          <ThemeProvider>
            <QueryClientProvider client={getSessionCache().queryClient}>
              <ActiveGroupProvider>
                <BottomSheetHost>
                  <Stage />
                  <ToastOverlay />
                </BottomSheetHost>
              </ActiveGroupProvider>
            </QueryClientProvider>
          </ThemeProvider>
        </SafeAreaProvider>
      </KeyboardProvider>
    </GestureHandlerRootView>
  );
}

function Stage() {
  const { colors } = useAppTheme();
  const [isOpen, setIsOpen] = useState(true);
  return (
    <View style={[styles.fill, { backgroundColor: colors.bg }]}>
      {isOpen ? (
        <CreativityScreen onBack={() => setIsOpen(false)} />
      ) : (
        <View style={styles.closed}>
          <AppButton title="Новая запись" onPress={() => setIsOpen(true)} />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  closed: { padding: Spacing.lg },
});
