import { useWindowDimensions } from 'react-native';
import { useFontScale } from '@/platform/screen/fontScale';

/** Whether five tiles, or a name and three buttons, fit side by side: not on small phones, nor with large letters. */
export function useHasRoom(): boolean {
  return useWindowDimensions().width / useFontScale() >= 340;
}
