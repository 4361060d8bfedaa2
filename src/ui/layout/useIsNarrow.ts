import { useWindowDimensions } from 'react-native';
import { useFontScale } from '@/platform/screen/fontScale';

/** Whether the display is narrower than `points`, counted with letters of the usual size: larger ones leave less room. */
export const useIsNarrow = (points: number): boolean =>
  useWindowDimensions().width / useFontScale() < points;
