import { PlusJakartaSans_400Regular } from '@expo-google-fonts/plus-jakarta-sans/400Regular';
import { PlusJakartaSans_500Medium } from '@expo-google-fonts/plus-jakarta-sans/500Medium';
import { PlusJakartaSans_600SemiBold } from '@expo-google-fonts/plus-jakarta-sans/600SemiBold';
import { loadAsync } from 'expo-font';
import { useEffect, useState } from 'react';
import { FontFamily } from '@/ui/tokens';
import { loadCyrillicFaces } from './cyrillicFaces';

const faces = {
  [FontFamily.regular]: PlusJakartaSans_400Regular,
  [FontFamily.medium]: PlusJakartaSans_500Medium,
  [FontFamily.semibold]: PlusJakartaSans_600SemiBold,
};

/** True once the app can draw: with its own faces, or with the system's when they fail to load. */
export function useAppFonts() {
  const [isReady, setReady] = useState(false);
  useEffect(() => {
    Promise.all([loadAsync(faces), loadCyrillicFaces()])
      .catch((error: Error) => console.warn('Fonts not loaded:', error.message))
      .finally(() => setReady(true));
  }, []);
  return isReady;
}
