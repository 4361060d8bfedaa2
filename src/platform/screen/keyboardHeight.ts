import { useKeyboardState } from 'react-native-keyboard-controller';

/** How much of the window the keyboard covers; undefined while it is closed. */
export const useKeyboardHeight = (): number | undefined =>
  useKeyboardState(({ isVisible, height }) => (isVisible ? height : undefined));
