import { useWindowDimensions } from 'react-native';

/** How much larger than usual the phone draws letters: 1, 1.3, 1.6 … For sizes that must grow with them. */
export const useFontScale = (): number => useWindowDimensions().fontScale;
