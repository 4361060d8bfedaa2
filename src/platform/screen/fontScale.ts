import { useWindowDimensions } from 'react-native';

/** The font size set on the phone: 1, 1.3, 1.6 … For sizes that must grow with the text. */
export const useFontScale = (): number => useWindowDimensions().fontScale;
