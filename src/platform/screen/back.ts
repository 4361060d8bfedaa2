import { BackHandler } from 'react-native';

/** The newest listener is asked first; one that returns true has handled the press. Returns the removal. */
export function onHardwareBack(listener: () => boolean): () => void {
  // React Native holds a function only once, so each call brings its own.
  const subscription = BackHandler.addEventListener('hardwareBackPress', () => listener());
  return () => subscription.remove();
}
